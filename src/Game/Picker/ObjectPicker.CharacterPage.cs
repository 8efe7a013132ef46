using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.GalleryClient;
using Game.Picker.People;
using Trellum.UI;
using static Game.WorldModel.DiyObjects.DiyObjectTypeHelper;

namespace Game.Picker;

// The character catalogue. Its hanger button starts dressing mode, in which the character in the middle is enlarged and can be dressed.
public sealed partial class ObjectPicker
{
    private const string CloseTrigger = "Down";
    private const float EnlargeDelay = 0.3f;
    private const float characterSizeMultiplier = 1.34f;
    private const float EnlargedBabyOffset = 4;
    private const float EnlargedOffset = 7;
    private const float MinCellSpacing = 12; // between two cells

    [Setup] private Animator? characterAnimator; // its clip for "Down" closes the catalogue when it ends
    [Setup] private Button? backButton;
    [Setup] private Button? hangerButton;
    [Setup] private Button? charBackArrowCloseButton; // ends dressing mode
    [Setup] private SceneObject? blackBg;
    [Setup] private SceneObject? outfitCustomizeButton;
    [Setup] private SceneObject? diyEditButton; // for characters made from photos, which can't be dressed
    [Setup] private SceneObject? diyCustomizeButton; // further actions for own characters
    [Setup] private SceneObject? diyCustomizeButtonWithoutUploading; // further actions while there is no gallery
    [Setup] private Button? uploadButton;
    [Setup] private SceneObject? cameFromGallery; // replaces the upload button if the character came from the gallery
    [Setup] private SceneObject? alreadyUploaded; // replaces the upload button if the character was uploaded already
    [Setup] private SceneObject? outfitSelectionButtonNotifDot;
    [Setup] private SceneObject? baseOutfitselectButtonNotifDot; // shown if there are new clothes for the character in the middle
    [Setup] private OutfitButtonLerp? outfitButtonLerp;
    [Setup] private CharacterFilter? characterFilter;
    [Setup] private Button? addNewCharacterButton;

    private HorizontalSlideView? horizontalSlideView;
    private Routine? enlargeRoutine;
    private float spacedAspect; // the screen's aspect ratio for which the cells are spaced
    private int characterCount;
    private int previousItem = -1; // the index of the enlarged character, or -1

    /// <summary>Raised when the player closes the catalogue.</summary>
    public event Action? OnDismissedButtonPressEvent;

    /// <summary>Raised when the player wants to make a new character.</summary>
    public event Action? onCreatingPresetCharacterEvent;

    public bool isHangerButtonPressed { get; private set; }

    /// <summary>Whether dressing mode is on.</summary>
    public bool IsHangerButtonPressed => isHangerButtonPressed;

    private HorizontalSlideView? SlideView =>
        horizontalSlideView ??= GetSection(DiyParentType.Character)?.Object.FindBelow<HorizontalSlideView>(inactiveToo: true);

    private List<CharacterPickerButton> activeCharacterButtons => characterPickerButtons.FindAll(static button => button.Object.Active);

    /// <summary>Adapts the list if the window has been resized.</summary>
    protected override void OnFrame()
    {
        if (!IsForCharacters || Screen.Aspect == spacedAspect || SlideView is not { Object.IsActive: true }) return;
        UpdateCellSpacing();
        if (isHangerButtonPressed && characterCount > 0) SetListPadding(true);
    }

    /// <summary>Returns the index of the character in the middle, among all that are shown.</summary>
    public int GetCurrentItem() => SlideView?.CurrentItem ?? 0;

    public void UpdateCharactersCount(int num, bool isUpdateScrollCircles)
    {
        characterCount = num;
        SlideView?.UpdateNumItems(num, isUpdateScrollCircles);
    }

    public void EnableNotificationDotOnOutfitButton(bool isActive) => outfitSelectionButtonNotifDot?.Active = isActive;

    [Operation]
    public void OnBackButtonPressed()
    {
        if (!TryPlayCloseAnimation()) Hide();
        OnDismissedButtonPressEvent.Raise();
    }

    public void AddNewCharacter() => onCreatingPresetCharacterEvent.Raise();

    /// <summary>Shows all characters again, except in dressing mode.</summary>
    [Operation]
    public void ResetFilterButtonsImage()
    {
        if (!isHangerButtonPressed) SelectCharacterSection();
    }

    /// <summary>Starts dressing mode: darkens the place and enlarges the character in the middle.</summary>
    [Operation]
    public void OnHangerButtonPressed()
    {
        if (isHangerButtonPressed) return;
        isHangerButtonPressed = true;
        Foreground.Take(this);
        blackBg?.Active = true;
        backButton?.Interactable = false;
        ShowAllWhetherSpawned();
        if (characterCount == 0) return;
        SetListPadding(true);
        enlargeRoutine = StartRoutine(EnlargeAfterDelay());
    }

    /// <summary>Ends dressing mode.</summary>
    [Operation]
    public void OnBackButton()
    {
        if (!isHangerButtonPressed) return;
        StopRoutine(enlargeRoutine);
        ResetEnlargedCharacter();
        if (characterCount > 0) SetListPadding(false);
        isHangerButtonPressed = false;
        ShowAllWhetherSpawned();
        backButton?.Interactable = true;
        blackBg?.Active = false;
        foreach (var button in (ReadOnlySpan<SceneObject?>)
            [outfitCustomizeButton, diyEditButton, diyCustomizeButton, diyCustomizeButtonWithoutUploading])
            button?.Active = false;
        Foreground.Leave(this);
    }

    /// <summary>Opens the customisation menu for the character in the middle.</summary>
    [Operation]
    public void OpenCustomizationMenu()
    {
        baseOutfitselectButtonNotifDot?.Active = false;
        if (characterFilter?.GetCenterCharacter() is { } button)
            CharacterCustomizationMenu.Instance?.CustomizationDelegate.SelectCharacterFromObjectPicker(button.objectName);
    }

    /// <summary>Moves a tapped character to the middle. If it is there already, opens its customisation menu or its editor.</summary>
    public void OnTappedInDressingMode(CharacterPickerButton button)
    {
        var index = activeCharacterButtons.IndexOf(button);
        if (index != previousItem) SlideView?.GoToSlide(index);
        else if (outfitCustomizeButton is { Active: true }) OpenCustomizationMenu();
        else OnEditButton();
    }

    /// <summary>Opens the editor for the character in the middle, if it was made from photos.</summary>
    [Operation]
    public void OnEditButton()
    {
        var chosen = activeCharacterButtons.ElementAtOrDefault(GetCurrentItem());
        SimulateCharEditReturnPressed();
        chosen?.EditObject();
    }

    /// <summary>Asks whether to delete the character in the middle.</summary>
    [Operation]
    public void OnDeleteButton() => activeCharacterButtons.ElementAtOrDefault(GetCurrentItem())?.ShowDeleteConfirmation();

    /// <summary>Asks whether to upload the character in the middle.</summary>
    [Operation]
    public void OnUploadButton() => activeCharacterButtons.ElementAtOrDefault(GetCurrentItem())?.ShowUploadConfirmation();

    /// <summary>Scrolls to a cell that is out of view, before its character returns to it.</summary>
    public void ShowCharacter(CharacterPickerButton button)
    {
        if (!button.Child.IsActive) ScrollCharacter(activeCharacterButtons.IndexOf(button));
    }

    /// <summary>Returns the enlarged character to its normal size.</summary>
    public void ResetEnlargedCharacter() => DecreaseCharacterSize(previousItem);

    private void OnCharacterPickerOpen()
    {
        outfitButtonLerp?.MoveBack(); // the buttons may still be where dressing mode has moved them
        characterFilter?.HideUnusedButtons();
        SelectCharacterSection();
        UpdateCharactersCount(activeCharacterButtons.Count, isUpdateScrollCircles: false);
        UpdateCellSpacing();
    }

    /// <summary>Spaces the cells so that the last one in view is cut in half, which shows that there are more.</summary>
    private void UpdateCellSpacing()
    {
        spacedAspect = Screen.Aspect;
        if (SlideView is not { } list || list.ContentParent.Get<Row>() is not { } row || characterPickerButtonPrefab is not { } cell)
            return;
        var cellWidth = Frame.Of(cell.Object).Size.X;
        var width = Frame.Of(list.Object).Size.X - cellWidth / 2;
        row.Spacing = width / MathF.Max(1, MathF.Floor(width / (cellWidth + MinCellSpacing))) - cellWidth;
    }

    private void SelectCharacterSection() => characterFilter?.Choose(CharacterFilterType.CharacterType.All);

    /// <summary>Ends dressing mode as if its back button had been pressed.</summary>
    private void SimulateCharEditReturnPressed()
    {
        if (isHangerButtonPressed) charBackArrowCloseButton?.Click();
    }

    /// <summary>Updates the hanger button and dressing mode after the filter has changed.</summary>
    private void ToggleOutfitHangerButton()
    {
        hangerButton?.Interactable = characterCount > 0;
        IncreaseCharacterSize(GetCurrentItem());
    }

    /// <summary>Updates the upload button when the gallery has answered.</summary>
    private void DisableUploadButtonOnUploadSuccessful(string response, bool shouldShowUploadingUI)
    {
        if (activeCharacterButtons.ElementAtOrDefault(GetCurrentItem()) is { } button) ShowUploadState(button);
    }

    private IEnumerator<Wait> EnlargeAfterDelay()
    {
        yield return Wait.Seconds(EnlargeDelay);
        enlargeRoutine = null;
        IncreaseCharacterSize(GetCurrentItem());
    }

    private void IncreaseCharacterSize(int currentItem)
    {
        if (!isHangerButtonPressed || enlargeRoutine is not null
            || activeCharacterButtons.ElementAtOrDefault(currentItem) is not { } button)
            return;
        if (currentItem != previousItem)
        {
            ResetEnlargedCharacter(); // the enlarged character may have been scrolled away
            button.DisplayArea.LocalScale *= characterSizeMultiplier;
            button.ForceSetHighlighted();
            previousItem = currentItem;
        }
        var customizer = button.CharacterGO.Alive()?.Get<CharacterCustomizer>();
        button.DisplayArea.LocalPosition = new Vector3(
            0, customizer is { characterType: CharacterCustomizer.CharacterType.Baby } ? EnlargedBabyOffset : EnlargedOffset, 0);
        outfitCustomizeButton?.Active = customizer is not null;
        baseOutfitselectButtonNotifDot?.Active = button.HasUnlockedOutfits;
        diyEditButton?.Active = customizer is null;
        diyCustomizeButton?.Active = button.IsDiy && OnlineGalleryStateManager.IsOnlineGalleryActive;
        diyCustomizeButtonWithoutUploading?.Active = button.IsDiy && !OnlineGalleryStateManager.IsOnlineGalleryActive;
        ShowUploadState(button);
    }

    private void ShowUploadState(CharacterPickerButton button)
    {
        var canBeUploaded = !button.ShouldDisableUploadButton();
        uploadButton?.Interactable = canBeUploaded;
        uploadButton?.Object.Active = canBeUploaded;
        cameFromGallery?.Active = button.IsFromGallery;
        alreadyUploaded?.Active = !canBeUploaded && !button.IsFromGallery;
    }

    private void DecreaseCharacterSize(int currentItem)
    {
        if (!isHangerButtonPressed || activeCharacterButtons.ElementAtOrDefault(currentItem) is not { } button) return;
        button.DisplayArea.LocalPosition = default;
        if (currentItem != previousItem) return;
        button.DisplayArea.LocalScale /= characterSizeMultiplier;
        button.ForceResetHighlighted();
        previousItem = -1;
    }

    /// <summary>
    /// Adds or removes space at both ends of the list, with which the first and the last character can be scrolled to the middle too.
    /// The character that is in the middle stays there.
    /// </summary>
    private void SetListPadding(bool isOn)
    {
        if (SlideView is not { } list || list.ContentParent.Get<Row>() is not { } row || list.Get<ScrollView>() is not { } view) return;
        var shown = activeCharacterButtons;
        var middle = list.Object.Position.X;
        var index = isOn && !list.Enabled // before dressing mode, the list has no current character
            ? shown.IndexOf(shown.MinBy(button => MathF.Abs(button.Object.Position.X - middle))!)
            : Math.Clamp(GetCurrentItem(), 0, shown.Count - 1);
        var viewWidth = Frame.Of(list.Object).Size.X;
        var cellWidth = Frame.Of(shown[index].Object).Size.X;
        var padding = isOn ? (viewWidth - cellWidth) / 2 : 0;
        row.Padding = new Edges(padding, 0, padding, 0);
        list.Enabled = isOn;
        var centre = padding + index * (cellWidth + row.Spacing) + cellWidth / 2;
        view.NormalizedPosition = new Vector2((centre - viewWidth / 2) / MathF.Max(1, Frame.Of(row.Object).Size.X - viewWidth), 0);
    }
}
