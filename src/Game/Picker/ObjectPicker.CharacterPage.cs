using System.Numerics;
using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Picker.People;
using Game.Post;
using Trellum.UI;
using static Game.WorldModel.Made.DiyObjectTypeHelper;

namespace Game.Picker;

// What can be done on the page of people. Its hanger puts them in a row in which whoever comes to the middle steps forward, and can be dressed.
public sealed partial class ObjectPicker
{
    private const string CloseTrigger = "Down";
    private const float TimeToMakeRoom = 0.3f;
    private const float characterSizeMultiplier = 1.34f;
    private const float RiseOfBabies = 4;
    private const float Rise = 7;
    private const float LeastGap = 12; // between two cards

    [Setup] private Animator? characterAnimator; // its clip for "Down" closes the page at its end
    [Setup] private Button? backButton;
    [Setup] private Button? hangerButton;
    [Setup] private Button? charBackArrowCloseButton; // from the hanger back to the page
    [Setup] private SceneObject? blackBg;
    [Setup] private SceneObject? outfitCustomizeButton;
    [Setup] private SceneObject? diyEditButton; // for people made from photos, who can't be dressed
    [Setup] private SceneObject? diyCustomizeButton; // what else can be done with somebody whom the player made
    [Setup] private SceneObject? diyCustomizeButtonWithoutUploading; // the same while there is no gallery
    [Setup] private Button? uploadButton;
    [Setup] private SceneObject? cameFromGallery; // in its place, for whoever can't be given again
    [Setup] private SceneObject? alreadyGiven; // the same for whom the gallery has from here
    [Setup] private SceneObject? outfitSelectionButtonNotifDot;
    [Setup] private SceneObject? baseOutfitselectButtonNotifDot; // there are new clothes for whoever stands in front
    [Setup] private OutfitButtonLerp? outfitButtonLerp;
    [Setup] private CharacterFilter? characterFilter;
    [Setup] private Button? addNewCharacterButton;

    private HorizontalSlideView? horizontalSlideView;
    private Routine? steppingForward;
    private int characterCount;
    private int previousItem = -1; // who has stepped forward

    /// <summary>The player closed the page.</summary>
    public event Action? OnDismissedButtonPressEvent;

    /// <summary>The player wants somebody new.</summary>
    public event Action? onCreatingPresetCharacterEvent;

    public bool isHangerButtonPressed { get; private set; }

    /// <summary>Whoever stands in front can be dressed.</summary>
    public bool IsHangerButtonPressed => isHangerButtonPressed;

    private HorizontalSlideView? SlideView => horizontalSlideView ??= SectionOf(DiyParentType.Character)?.Object.FindBelow<HorizontalSlideView>(inactiveToo: true);

    private List<CharacterPickerButton> activeCharacterButtons => characterPickerButtons.FindAll(static button => button.Object.Active);

    /// <summary>The place of whoever is in front, among all who are shown.</summary>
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
        if (!ClosePage()) Hide();
        OnDismissedButtonPressEvent.Raise();
    }

    public void AddNewCharacter() => onCreatingPresetCharacterEvent.Raise();

    /// <summary>Everybody is shown again.</summary>
    [Operation]
    public void ResetFilterButtonsImage()
    {
        if (!isHangerButtonPressed) SelectCharacterSection();
    }

    /// <summary>The world goes dark, and people stand in a row to be dressed.</summary>
    [Operation]
    public void OnHangerButtonPressed()
    {
        if (isHangerButtonPressed) return;
        isHangerButtonPressed = true;
        Foreground.Take(this);
        blackBg?.Active = true;
        backButton?.Interactable = false;
        ShowWhoIsOut();
        if (characterCount == 0) return;
        SetRoomBesideList(true);
        steppingForward = StartRoutine(StepForward());
    }

    /// <summary>Back to the page from which they are called.</summary>
    [Operation]
    public void OnBackButton()
    {
        if (!isHangerButtonPressed) return;
        StopRoutine(steppingForward);
        StepBack();
        if (characterCount > 0) SetRoomBesideList(false);
        isHangerButtonPressed = false;
        ShowWhoIsOut();
        backButton?.Interactable = true;
        blackBg?.Active = false;
        foreach (var choice in (ReadOnlySpan<SceneObject?>)[outfitCustomizeButton, diyEditButton, diyCustomizeButton, diyCustomizeButtonWithoutUploading]) choice?.Active = false;
        Foreground.Leave(this);
    }

    /// <summary>Opens the dressing room for whoever stands in front.</summary>
    [Operation]
    public void OpenCustomizationMenu()
    {
        baseOutfitselectButtonNotifDot?.Active = false;
        if (characterFilter?.GetCenterCharacter() is { } button) CharacterCustomizationMenu.Instance?.CustomizationDelegate.SelectCharacterFromObjectPicker(button.objectName);
    }

    /// <summary>Somebody in the row was tapped: she comes to the middle. Whoever stands there already is dressed, or changed if she was made from photos.</summary>
    public void ChooseToDress(CharacterPickerButton button)
    {
        var place = activeCharacterButtons.IndexOf(button);
        if (place != previousItem) SlideView?.GoToSlide(place);
        else if (outfitCustomizeButton is { Active: true }) OpenCustomizationMenu();
        else OnEditButton();
    }

    /// <summary>Opens the mat for whoever stands in front, if she was made from photos.</summary>
    [Operation]
    public void OnEditButton()
    {
        var chosen = activeCharacterButtons.ElementAtOrDefault(GetCurrentItem());
        SimulateCharEditReturnPressed();
        chosen?.EditObject();
    }

    /// <summary>Asks whether whoever stands in front shall be thrown away for good.</summary>
    [Operation]
    public void OnDeleteButton() => activeCharacterButtons.ElementAtOrDefault(GetCurrentItem())?.ShowDeleteConfirmation();

    /// <summary>Asks whether whoever stands in front shall be given to the gallery.</summary>
    [Operation]
    public void OnUploadButton() => activeCharacterButtons.ElementAtOrDefault(GetCurrentItem())?.ShowUploadConfirmation();

    /// <summary>Brings a cell into sight, for somebody who is going home.</summary>
    public void ShowCharacter(CharacterPickerButton button)
    {
        if (!button.Child.IsActive) ScrollCharacter(activeCharacterButtons.IndexOf(button));
    }

    /// <summary>Nobody stands in front any longer.</summary>
    public void StepBack() => DecreaseCharacterSize(previousItem);

    private void OnCharacterPickerOpen()
    {
        outfitButtonLerp?.MoveBack(); // however the row of people was left
        characterFilter?.ShowFamily();
        SelectCharacterSection();
        UpdateCharactersCount(activeCharacterButtons.Count, isUpdateScrollCircles: false);
        SpreadCards();
    }

    /// <summary>However wide the screen is, its last card is cut in half, which shows that there are more.</summary>
    private void SpreadCards()
    {
        if (SlideView is not { } list || list.ContentParent.Get<Row>() is not { } row || characterPickerButtonPrefab is not { } cell) return;
        var card = Frame.Of(cell.Object).Size.X;
        var room = Frame.Of(list.Object).Size.X - card / 2;
        row.Spacing = room / MathF.Max(1, MathF.Floor(room / (card + LeastGap))) - card;
    }

    private void SelectCharacterSection() => characterFilter?.Choose(CharacterFilterType.CharacterType.All);

    /// <summary>As if the arrow back had been pressed: the dressing room was closed, or somebody was pulled out of the row.</summary>
    private void SimulateCharEditReturnPressed()
    {
        if (isHangerButtonPressed) charBackArrowCloseButton?.Click();
    }

    /// <summary>Other people are shown. Without any there is nobody to dress; in a row, one of them steps forward.</summary>
    private void ToggleOutfitHangerButton()
    {
        hangerButton?.Interactable = characterCount > 0;
        IncreaseCharacterSize(GetCurrentItem());
    }

    /// <summary>The gallery has answered. If it didn't take her, the player can try again.</summary>
    private void DisableUploadButtonOnUploadSuccessful(string response, bool shouldShowUploadingUI)
    {
        if (activeCharacterButtons.ElementAtOrDefault(GetCurrentItem()) is { } button) ShowWhetherSheCanBeGiven(button);
    }

    private IEnumerator<Wait> StepForward()
    {
        yield return Wait.Seconds(TimeToMakeRoom);
        steppingForward = null;
        IncreaseCharacterSize(GetCurrentItem());
    }

    private void IncreaseCharacterSize(int currentItem)
    {
        if (!isHangerButtonPressed || steppingForward is not null || activeCharacterButtons.ElementAtOrDefault(currentItem) is not { } button) return;
        if (currentItem != previousItem)
        {
            StepBack(); // the list may have moved under whoever was in front
            button.DisplayArea.LocalScale *= characterSizeMultiplier;
            button.ForceSetHighlighted();
            previousItem = currentItem;
        }
        var customizer = button.CharacterGO.Alive()?.Get<CharacterCustomizer>();
        button.DisplayArea.LocalPosition = new Vector3(0, customizer is { characterType: CharacterCustomizer.CharacterType.Baby } ? RiseOfBabies : Rise, 0);
        outfitCustomizeButton?.Active = customizer is not null;
        baseOutfitselectButtonNotifDot?.Active = button.HasUnlockedOutfits;
        diyEditButton?.Active = customizer is null;
        diyCustomizeButton?.Active = button.IsDiy && OnlineGalleryStateManager.IsOnlineGalleryActive;
        diyCustomizeButtonWithoutUploading?.Active = button.IsDiy && !OnlineGalleryStateManager.IsOnlineGalleryActive;
        ShowWhetherSheCanBeGiven(button);
    }

    private void ShowWhetherSheCanBeGiven(CharacterPickerButton button)
    {
        var canBeGiven = !button.ShouldDisableUploadButton();
        uploadButton?.Interactable = canBeGiven;
        uploadButton?.Object.Active = canBeGiven;
        cameFromGallery?.Active = button.CameFromGallery;
        alreadyGiven?.Active = !canBeGiven && !button.CameFromGallery;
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

    /// <summary>With room beside the list also the first and the last can come to the middle, where the list then comes to rest. Whoever is there now stays there.</summary>
    private void SetRoomBesideList(bool isOn)
    {
        if (SlideView is not { } list || list.ContentParent.Get<Row>() is not { } row || list.Get<ScrollView>() is not { } view) return;
        var shown = activeCharacterButtons;
        var middle = list.Object.Position.X;
        var kept = isOn ? shown.IndexOf(shown.MinBy(button => MathF.Abs(button.Object.Position.X - middle))!) : Math.Clamp(GetCurrentItem(), 0, shown.Count - 1);
        var (window, cell) = (Frame.Of(list.Object).Size.X, Frame.Of(shown[kept].Object).Size.X);
        var room = isOn ? (window - cell) / 2 : 0;
        row.Padding = new Edges(room, 0, room, 0);
        list.Enabled = isOn;
        var centre = room + kept * (cell + row.Spacing) + cell / 2;
        view.NormalizedPosition = new Vector2((centre - window / 2) / MathF.Max(1, Frame.Of(row.Object).Size.X - window), 0);
    }
}
