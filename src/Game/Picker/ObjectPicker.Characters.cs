using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.GalleryClient;
using Game.Picker.Editing;
using Game.Picker.People;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;
using Trellum.UI;
using static Game.WorldModel.DiyObjects.DiyObjectTypeHelper;

namespace Game.Picker;

// The catalogue of characters. Its hanger button starts dressing mode.
public sealed partial class ObjectPicker
{
    [Setup] private CharacterDataList? characterDataList;
    [Setup] private CharacterPickerButton? characterPickerButtonPrefab;
    [Setup] private CharacterFilter? characterFilter;
    [Setup] private Button? addNewCharacterButton;
    [Setup] private Button? backButton;
    [Setup] private Button? hangerButton;
    [Setup] private Button? charBackArrowCloseButton; // ends dressing mode
    [Setup] private OutfitButtonLerp? outfitButtonLerp;
    [Setup] private SceneObject? outfitSelectionButtonNotifDot;
    [Setup] private SceneObject? blackBg;
    [Setup] private SceneObject? outfitCustomizeButton;
    [Setup] private SceneObject? baseOutfitselectButtonNotifDot; // shown if there are new clothes for the character in the middle
    [Setup] private SceneObject? diyEditButton; // for characters made from photos, which can't be dressed
    [Setup] private SceneObject? diyCustomizeButton; // further actions for own characters
    [Setup] private SceneObject? diyCustomizeButtonWithoutUploading; // further actions while there is no gallery
    [Setup] private Button? uploadButton;
    [Setup] private SceneObject? cameFromGallery; // replaces the upload button if the character came from the gallery
    [Setup] private SceneObject? alreadyUploaded; // replaces the upload button if the character was uploaded already

    private Action<string, bool, bool>? onSelectCallback;
    private CharacterRow characterRow = null!;
    private CharacterCellQueue characterCellQueue = null!;
    private DressingButtons dressingButtons = null!;
    private DressingMode dressingMode = null!;

    /// <summary>Raised when the player has deleted a character, with the beginning of its full name up to "#".</summary>
    public static event Action<string>? onRemoveDeletedCharacterEvent;

    /// <summary>Raised when all waiting characters have got their cells.</summary>
    public static event Action? onObjectPickerFinishedInitializingEvent;

    /// <summary>Raised when the player wants to photograph a new character. The open place has the camera.</summary>
    public static event Action? OnAddDiyCharacterEvent;

    /// <summary>Raised when the player wants to choose a picture of a new character.</summary>
    public static event Action? OnAddDiyPickedImageCharacterEvent;

    /// <summary>Raised when the player wants to make a new character.</summary>
    public event Action? onCreatingPresetCharacterEvent;

    /// <summary>Raised with whether there are clothes that the player hasn't seen yet.</summary>
    public event Action<bool>? onItemsUpdatedEvent;

    public bool isHangerButtonPressed => dressingMode.IsOn;

    /// <summary>Whether dressing mode is on.</summary>
    public bool IsHangerButtonPressed => dressingMode.IsOn;

    public IReadOnlyList<CharacterPickerButton> CharacterPickerButtons => characterRow.Cells;

    internal ObjectPickerSection? CharacterSection => GetSection(DiyParentType.Character);

    /// <summary>Adapts the list if the window has been resized.</summary>
    protected override void OnFrame()
    {
        if (IsForCharacters) characterRow.AdaptToWindow(isPadded: dressingMode.IsOn);
    }

    /// <summary>Returns the index of the character in the middle, among all that are shown.</summary>
    public int GetCurrentItem() => characterRow.CurrentItem;

    public void UpdateCharactersCount(int num, bool isUpdateScrollCircles) => characterRow.UpdateCount(num, isUpdateScrollCircles);

    /// <summary>Returns the cell of a character, by its full name or by its name without the device id.</summary>
    public CharacterPickerButton? GetSilhouette(string characterName) => CharacterSection?.GetSilhouette(characterName);

    public CharacterPickerButton? GetLastCharacterPickerButton() => characterRow.Cells.LastOrDefault();

    /// <summary>Scrolls to a cell.</summary>
    public void ScrollCharacter(float characterIndex) => CharacterSection?.ScrollCharacter(characterIndex);

    /// <summary>Scrolls to a cell that is out of view, before its character returns to it.</summary>
    public void ShowCharacter(CharacterPickerButton button)
    {
        if (!button.Child.IsActive) characterRow.ScrollTo(button);
    }

    public void EnableNotificationDotOnOutfitButton(bool isActive) => outfitSelectionButtonNotifDot?.Active = isActive;

    /// <summary>Called when a character has appeared in the open place.</summary>
    public void OnCharacterEnabled(string character) => characterRow.Find(character)?.ForceSetSelected();

    /// <summary>Called when a character can be spawned.</summary>
    public void OnCharacterDisabled(string character) => characterRow.Find(character)?.ForceSetDeselected();

    /// <summary>Called when a character was removed from another place and can be spawned here.</summary>
    public void OnCharacterRemovedElsewhere(string character)
    {
        characterRow.ShowWhetherSpawned(); // characters in its bags can be spawned, too
        (characterRow.Find(character) as CharacterSpawnerButton)?.PlayReturnAnimation();
    }

    /// <summary>Adds the characters of a downloaded place.</summary>
    public void AddDownloadedCharacters(CharacterDataList characterData)
    {
        // Before the catalogue is filled for the first time, they are already in the list that it will be filled from.
        if (initializationState == InitializationState.Uninitialized) return;
        foreach (var character in characterData.Characters) OnCharacterCreated(character);
    }

    /// <summary>Adds a character that was made from the game's own clothes.</summary>
    public void OnCharacterCreated(Character character) => characterCellQueue.AddCharacter(character);

    /// <summary>Adds a character made from photos, or updates its cell.</summary>
    /// <param name="displayTexture">The character's picture.</param>
    /// <param name="objectName">The full name: the character's name, "#" and the id of the device on which it was made.</param>
    /// <param name="displayName">The display name.</param>
    public void OnCharacterCreated(DiyObjectType diyObjectType, Picture displayTexture, string objectName, string displayName)
    {
        if (characterRow.Find(objectName) is not { } cell)
        {
            characterCellQueue.AddDiyCharacter(diyObjectType, displayTexture, objectName, displayName);
            return;
        }
        cell.UpdateDisplayImage(displayTexture);
        cell.DisplayName = displayName;
    }

    /// <summary>Removes the cell of a deleted character, and the character from the open place.</summary>
    public void RemoveCharactersFromLists(CharacterPickerButton button)
    {
        characterFilter?.UpdateCharactersList(button, isAddToList: false);
        if (!characterRow.Remove(button)) return; // the character and its cell both report the removal
        onRemoveDeletedCharacterEvent.Raise(button.CharacterName + ObjectPickerConstants.DOWNLOADED_OBJECT_DELIMITTER);
        characterFilter?.HideUnusedButtons();
        dressingMode.ForgetEnlargedCharacter();
        if (characterRow.Count > 0) dressingMode.EnlargeCurrentCharacter();
        else SelectCharacterSection(); // it was the last one that the filter has shown
    }

    public void AddNewCharacter() => onCreatingPresetCharacterEvent.Raise();

    [Operation]
    public void StartCapture()
    {
        TryPlayCloseAnimation();
        OnAddDiyCharacterEvent.Raise();
    }

    [Operation]
    public void StartPickImage()
    {
        TryPlayCloseAnimation();
        OnAddDiyPickedImageCharacterEvent.Raise();
    }

    /// <summary>Shows all characters again, except in dressing mode.</summary>
    [Operation]
    public void ResetFilterButtonsImage()
    {
        if (!isHangerButtonPressed) SelectCharacterSection();
    }

    [Operation]
    public void OnHangerButtonPressed() => dressingMode.Start();

    /// <summary>Ends dressing mode.</summary>
    [Operation]
    public void OnBackButton() => dressingMode.End();

    /// <summary>Returns the enlarged character to its normal size.</summary>
    public void ResetEnlargedCharacter() => dressingMode.ResetEnlargedCharacter();

    /// <summary>Moves a tapped character to the middle. If it is there already, opens its customisation menu or its editor.</summary>
    public void OnTappedInDressingMode(CharacterPickerButton button)
    {
        if (!dressingMode.IsEnlarged(button)) characterRow.MoveToMiddle(button);
        else if (outfitCustomizeButton is { Active: true }) OpenCustomizationMenu();
        else OnEditButton();
    }

    /// <summary>Opens the customisation menu for the character in the middle.</summary>
    [Operation]
    public void OpenCustomizationMenu()
    {
        baseOutfitselectButtonNotifDot?.Active = false;
        if (characterFilter?.GetCenterCharacter() is { } button)
            CharacterCustomizationMenu.Instance?.CustomizationDelegate.SelectCharacterFromObjectPicker(button.objectName);
    }

    /// <summary>Opens the editor for the character in the middle, if it was made from photos.</summary>
    [Operation]
    public void OnEditButton()
    {
        var chosen = characterRow.CurrentCell;
        SimulateCharEditReturnPressed();
        chosen?.EditObject();
    }

    /// <summary>Asks whether to delete the character in the middle.</summary>
    [Operation]
    public void OnDeleteButton() => characterRow.CurrentCell?.ShowDeleteConfirmation();

    /// <summary>Asks whether to upload the character in the middle.</summary>
    [Operation]
    public void OnUploadButton() => characterRow.CurrentCell?.ShowUploadConfirmation();

    /// <summary>Called when a character has got its cell.</summary>
    internal void SpawnCharacterButton(CharacterPickerButton button)
    {
        button.onButtonClickedEvent += SpawnCharacter;
        characterFilter?.UpdateCharactersList(button, isAddToList: true);
        characterRow.Add(button);
    }

    /// <summary>Called when all waiting characters have got their cells.</summary>
    internal void OnCharactersAdded()
    {
        initializationState = InitializationState.Initialized;
        CharacterSection?.OnFinishLoading();
        characterFilter?.HideUnusedButtons();
        characterFilter?.ApplyToNewCharacters();
        onObjectPickerFinishedInitializingEvent.Raise();
    }

    private void CreateCharacterPage()
    {
        characterRow = new CharacterRow(this, characterPickerButtonPrefab, characterFilter);
        characterCellQueue = new CharacterCellQueue(this, characterRow, characterPickerButtonPrefab, enterNamePanel);
        dressingButtons = new DressingButtons(
            dressButton: outfitCustomizeButton, newClothesDot: baseOutfitselectButtonNotifDot, editButton: diyEditButton,
            furtherButtons: diyCustomizeButton, furtherButtonsWithoutGallery: diyCustomizeButtonWithoutUploading,
            uploadButton, cameFromGallery, alreadyUploaded);
        dressingMode = new DressingMode(this, characterRow, dressingButtons, blackBg, backButton);
    }

    private void SubscribeToCharacters()
    {
        CharacterCustomizationMenu.OnInitializedEvent += SubscribeToCustomizationMenu;
        CharacterEditorMenu.OnDisplayImageTakenEvent += OnCharacterDisplayImageUpdatedEvent;
        DIYObjectUploader.OnReturnUploadResponseEvent += DisableUploadButtonOnUploadSuccessful;
        ObjectPickerDelegate.OnCharacterSpawnedEvent += ScrollCharactersOnCharacterSpawned;
        HorizontalSlideView.onCharacterScrollCurrentItemEvent += dressingMode.IncreaseCharacterSize;
        HorizontalSlideView.onCharacterScrollPreviousItemEvent += dressingMode.DecreaseCharacterSize;
        RemoteScenesList.OnCharactersAddedEvent += AddDownloadedCharacters;
        SpecialOutfitUnlocker.OnUnlockedEvent += ShowNewOutfits;
        characterFilter?.OnFilterButtonClickedEvent += ToggleOutfitHangerButton;
    }

    private void UnsubscribeFromCharacters()
    {
        CharacterCustomizationMenu.OnInitializedEvent -= SubscribeToCustomizationMenu;
        CharacterEditorMenu.OnDisplayImageTakenEvent -= OnCharacterDisplayImageUpdatedEvent;
        DIYObjectUploader.OnReturnUploadResponseEvent -= DisableUploadButtonOnUploadSuccessful;
        ObjectPickerDelegate.OnCharacterSpawnedEvent -= ScrollCharactersOnCharacterSpawned;
        HorizontalSlideView.onCharacterScrollCurrentItemEvent -= dressingMode.IncreaseCharacterSize;
        HorizontalSlideView.onCharacterScrollPreviousItemEvent -= dressingMode.DecreaseCharacterSize;
        RemoteScenesList.OnCharactersAddedEvent -= AddDownloadedCharacters;
        SpecialOutfitUnlocker.OnUnlockedEvent -= ShowNewOutfits;
        characterFilter?.OnFilterButtonClickedEvent -= ToggleOutfitHangerButton;
    }

    private void AddBaseCharacters()
    {
        foreach (var character in characterDataList?.AllCharacters ?? []) characterCellQueue.AddCharacter(character);
    }

    private void OnCharacterPickerOpen()
    {
        outfitButtonLerp?.MoveBack(); // the buttons may still be where dressing mode has moved them
        characterFilter?.HideUnusedButtons();
        SelectCharacterSection();
        characterRow.UpdateCount(characterRow.activeCharacterButtons.Count, addsDots: false);
        characterRow.UpdateCellSpacing();
    }

    private void SelectCharacterSection() => characterFilter?.Choose(CharacterFilterType.CharacterType.All);

    private void SpawnCharacter(string characterID) => onSelectCallback?.Invoke(characterID, true, false);

    /// <summary>Ends dressing mode as if its back button had been pressed.</summary>
    private void SimulateCharEditReturnPressed()
    {
        if (isHangerButtonPressed) charBackArrowCloseButton?.Click();
    }

    /// <summary>Updates the hanger button and dressing mode after the filter has changed.</summary>
    private void ToggleOutfitHangerButton()
    {
        hangerButton?.Interactable = characterRow.Count > 0;
        dressingMode.EnlargeCurrentCharacter();
    }

    /// <summary>Updates the upload button when the gallery has answered.</summary>
    private void DisableUploadButtonOnUploadSuccessful(string response, bool shouldShowUploadingUI)
    {
        if (characterRow.CurrentCell is { } button) dressingButtons.UpdateUploadButton(button);
    }

    /// <summary>Updates the cell of a character that was changed in the editor.</summary>
    private void OnCharacterDisplayImageUpdatedEvent(DiyObjectType diyObjectType, string objectName, Picture displayTexture) =>
        characterRow.Find(objectName)?.UpdateDisplayImage(displayTexture);

    /// <summary>Scrolls to the newest character, which is at the end of the list.</summary>
    private void ScrollCharactersOnCharacterSpawned()
    {
        if (GetLastCharacterPickerButton() is { } button) characterRow.ScrollTo(button);
    }

    /// <summary>Subscribes to the customisation menu, which is created after the catalogue and survives scene changes as well.</summary>
    private void SubscribeToCustomizationMenu()
    {
        if (CharacterCustomizationMenu.Instance is not { } menu) return;
        menu.OnNewItemsUpdatedEvent += UpdateNewItemsNotification;
        menu.OnNewItemsUpdatedEvent += dressingMode.EnlargeCurrentCharacter; // updates its buttons: it may be uploadable now
        menu.OnCharacterCustomizationMenuClosedEvent += SimulateCharEditReturnPressed;
    }

    private void ShowNewOutfits() => EnableNotificationDotOnOutfitButton(true);

    /// <summary>Shows a dot on the cells of all characters with new clothes, and on the hanger button.</summary>
    private void UpdateNewItemsNotification()
    {
        if (CharacterCustomizationMenu.Instance?.CustomizationDelegate is not { } customization) return;
        foreach (var button in CharacterPickerButtons)
            button.ShowNotificationButton(customization.CharacterHasNewUnlocks(button.objectName));
        EnableNotificationDotOnOutfitButton(customization.HasNewUnlocks);
        if (customization.HasNewUnlocks && !CharacterPickerButtons.Any(static button => button.HasUnlockedOutfits))
            onItemsUpdatedEvent.Raise(false);
    }
}
