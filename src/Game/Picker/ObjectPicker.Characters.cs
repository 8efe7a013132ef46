using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.GalleryClient;
using Game.Picker.Editing;
using Game.Picker.People;
using Game.Places;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;
using Trellum.UI;
using static Game.WorldModel.DiyObjects.DiyObjectTypeHelper;

namespace Game.Picker;

// The cells of characters, which show who is in a place and who can be spawned.
public sealed partial class ObjectPicker
{
    [Setup] private CharacterDataList? characterDataList;
    [Setup] private CharacterPickerButton? characterPickerButtonPrefab;

    private readonly Dictionary<string, CharacterPickerButton> characterIdToButtonsMap = []; // by full name
    private readonly List<CharacterPickerButton> characterPickerButtons = [];
    private readonly Queue<CharacterToAddData> charactersToAdd = [];
    private Routine? addCharactersCoroutine;

    /// <summary>Raised when the player has deleted a character, with the beginning of its full name up to "#".</summary>
    public static event Action<string>? onRemoveDeletedCharacterEvent;

    /// <summary>Raised when all waiting characters have got their cells.</summary>
    public static event Action? onObjectPickerFinishedInitializingEvent;

    /// <summary>Raised with whether there are clothes that the player hasn't seen yet.</summary>
    public event Action<bool>? onItemsUpdatedEvent;

    public IReadOnlyList<CharacterPickerButton> CharacterPickerButtons => characterPickerButtons;

    /// <summary>Returns the cell of a character, by its full name or by its name without the device id.</summary>
    public CharacterPickerButton? GetSilhouette(string characterName) => GetSection(DiyParentType.Character)?.GetSilhouette(characterName);

    /// <summary>Scrolls to a cell.</summary>
    public void ScrollCharacter(float characterIndex) => GetSection(DiyParentType.Character)?.ScrollCharacter(characterIndex);

    public CharacterPickerButton? GetLastCharacterPickerButton() => characterPickerButtons.LastOrDefault();

    /// <summary>Called when a character has appeared in the open place.</summary>
    public void OnCharacterEnabled(string character) => characterIdToButtonsMap.GetValueOrDefault(character)?.ForceSetSelected();

    /// <summary>Called when a character can be spawned.</summary>
    public void OnCharacterDisabled(string character) => characterIdToButtonsMap.GetValueOrDefault(character)?.ForceSetDeselected();

    /// <summary>Called when a character was removed from another place and can be spawned here.</summary>
    public void OnCharacterRemovedElsewhere(string character)
    {
        OnCharacterDisabled(character);
        (characterIdToButtonsMap.GetValueOrDefault(character) as CharacterSpawnerButton)?.PlayReturnAnimation();
    }

    /// <summary>Adds the characters of a downloaded place.</summary>
    public void AddDownloadedCharacters(CharacterDataList characterData)
    {
        // Before the catalogue is filled for the first time, they are already in the list that it will be filled from.
        if (initializationState != InitializationState.Uninitialized) Add(characterData.Characters);
    }

    /// <summary>Adds a character that was made from the game's own clothes.</summary>
    public void OnCharacterCreated(Character character) => Add(new CharacterToAddData(character.GetName(), character));

    /// <summary>Adds a character made from photos, or updates its cell.</summary>
    /// <param name="displayTexture">The character's picture.</param>
    /// <param name="objectName">The full name: the character's name, "#" and the id of the device on which it was made.</param>
    /// <param name="displayName">The display name.</param>
    public void OnCharacterCreated(DiyObjectType diyObjectType, Picture displayTexture, string objectName, string displayName)
    {
        if (characterIdToButtonsMap.TryGetValue(objectName, out var cell))
        {
            cell.UpdateDisplayImage(displayTexture);
            cell.DisplayName = displayName;
            return;
        }
        TextureMemoryManager.Add(displayTexture, Object);
        Add(new CharacterToAddData(objectName, diyObjectType: diyObjectType, displayTexture: displayTexture, displayName: displayName));
    }

    /// <summary>Removes the cell of a deleted character, and the character from the open place.</summary>
    public void RemoveCharactersFromLists(CharacterPickerButton button)
    {
        if (!characterPickerButtons.Remove(button)) return; // the character and its cell both report the removal
        characterIdToButtonsMap.Remove(button.objectName);
        GetSection(DiyParentType.Character)?.RemoveButtonFromCharacterList(button);
        onRemoveDeletedCharacterEvent.Raise(button.CharacterName + ObjectPickerConstants.DOWNLOADED_OBJECT_DELIMITTER);
        SlideView?.RemoveLastScrollCircle();
        characterFilter?.UpdateCharactersList(button, isAddToList: false);
        previousItem = -1;
        UpdateCharactersCount(characterCount - 1, isUpdateScrollCircles: false);
        characterFilter?.HideUnusedButtons();
        if (characterCount > 0) IncreaseCharacterSize(GetCurrentItem());
        else SelectCharacterSection(); // it was the last one that the filter has shown
    }

    private void SubscribeToCharacters()
    {
        CharacterCustomizationMenu.OnInitializedEvent += SubscribeToCustomizationMenu;
        CharacterEditorMenu.OnDisplayImageTakenEvent += OnCharacterDisplayImageUpdatedEvent;
        DIYObjectUploader.OnReturnUploadResponseEvent += DisableUploadButtonOnUploadSuccessful;
        ObjectPickerDelegate.OnCharacterSpawnedEvent += ScrollCharactersOnCharacterSpawned;
        HorizontalSlideView.onCharacterScrollCurrentItemEvent += IncreaseCharacterSize;
        HorizontalSlideView.onCharacterScrollPreviousItemEvent += DecreaseCharacterSize;
        RemoteScenesList.OnCharactersAddedEvent += AddDownloadedCharacters;
        SpecialOutfitUnlocker.OnUnlockedEvent += ShowNewOutfits;
        characterFilter?.OnFilterButtonClickedEvent += ToggleOutfitHangerButton;
    }

    private void ShowNewOutfits() => EnableNotificationDotOnOutfitButton(true);

    private void UnsubscribeFromCharacters()
    {
        CharacterCustomizationMenu.OnInitializedEvent -= SubscribeToCustomizationMenu;
        CharacterEditorMenu.OnDisplayImageTakenEvent -= OnCharacterDisplayImageUpdatedEvent;
        DIYObjectUploader.OnReturnUploadResponseEvent -= DisableUploadButtonOnUploadSuccessful;
        ObjectPickerDelegate.OnCharacterSpawnedEvent -= ScrollCharactersOnCharacterSpawned;
        HorizontalSlideView.onCharacterScrollCurrentItemEvent -= IncreaseCharacterSize;
        HorizontalSlideView.onCharacterScrollPreviousItemEvent -= DecreaseCharacterSize;
        RemoteScenesList.OnCharactersAddedEvent -= AddDownloadedCharacters;
        SpecialOutfitUnlocker.OnUnlockedEvent -= ShowNewOutfits;
        characterFilter?.OnFilterButtonClickedEvent -= ToggleOutfitHangerButton;
    }

    /// <summary>Updates the cell of a character that was changed in the editor.</summary>
    private void OnCharacterDisplayImageUpdatedEvent(DiyObjectType diyObjectType, string objectName, Picture displayTexture) =>
        characterIdToButtonsMap.GetValueOrDefault(objectName)?.UpdateDisplayImage(displayTexture);

    /// <summary>Scrolls to the newest character, which is at the end of the list.</summary>
    private void ScrollCharactersOnCharacterSpawned()
    {
        if (GetLastCharacterPickerButton() is { } button) ScrollCharacter(activeCharacterButtons.IndexOf(button));
    }

    /// <summary>Subscribes to the customisation menu, which is created after the catalogue and survives scene changes as well.</summary>
    private void SubscribeToCustomizationMenu()
    {
        if (CharacterCustomizationMenu.Instance is not { } menu) return;
        menu.OnNewItemsUpdatedEvent += UpdateNewItemsNotification;
        menu.OnCharacterCustomizationMenuClosedEvent += SimulateCharEditReturnPressed;
    }

    /// <summary>Shows a dot on the cells of all characters with new clothes, and on the hanger button.</summary>
    private void UpdateNewItemsNotification()
    {
        if (CharacterCustomizationMenu.Instance?.CustomizationDelegate is not { } customization) return;
        foreach (var button in characterPickerButtons)
            button.ShowNotificationButton(customization.CharacterHasNewUnlocks(button.objectName));
        EnableNotificationDotOnOutfitButton(customization.HasNewUnlocks);
        if (customization.HasNewUnlocks && !characterPickerButtons.Exists(static button => button.HasUnlockedOutfits))
            onItemsUpdatedEvent.Raise(false);
    }

    private void AddBaseCharacters()
    {
        if (characterDataList is not null) Add(characterDataList.AllCharacters);
    }

    private void Add(IEnumerable<Character> characters)
    {
        foreach (var character in characters) Add(new CharacterToAddData(character.GetName(), character));
    }

    private void Add(CharacterToAddData data)
    {
        charactersToAdd.Enqueue(data);
        if (addCharactersCoroutine is not { IsDone: false }) addCharactersCoroutine = StartRoutine(ActuallyAddCharacters());
    }

    /// <summary>Adds the waiting characters, a few per frame. Waits a frame before it ends, in case others follow.</summary>
    private IEnumerator<Wait> ActuallyAddCharacters()
    {
        var section = GetSection(DiyParentType.Character);
        section?.OnStartLoading();
        var start = Time.Real;
        while (charactersToAdd.TryDequeue(out var next))
        {
            if (next.character is { } character) AddCharacter(character);
            else AddDiyCharacter(next.diyObjectType, next.displayTexture!, next.objectName, next.displayName);
            TextureMemoryManager.Remove(next.displayTexture, Object);
            if (charactersToAdd.Count > 0 && Time.Real - start < MaxSecondsPerFrame) continue;
            yield return Wait.Frame;
            start = Time.Real;
        }
        initializationState = InitializationState.Initialized;
        section?.OnFinishLoading();
        characterFilter?.HideUnusedButtons();
        onObjectPickerFinishedInitializingEvent.Raise();
    }

    private void AddCharacter(Character character)
    {
        if (character.IsDestroyed || CreateCell(character.GetName()) is not { } button) return;
        button.Draw(character);
        SpawnCharacterButton(button);
    }

    private void AddDiyCharacter(DiyObjectType diyObjectType, Picture displayTexture, string objectName, string displayName)
    {
        if (CreateCell(objectName) is not { } button) return;
        button.DrawDiy(diyObjectType, displayTexture, objectName, displayName, enterNamePanel);
        SpawnCharacterButton(button);
    }

    /// <summary>Returns a new cell, or null if the character has one already.</summary>
    private CharacterPickerButton? CreateCell(string objectName)
    {
        if (characterPickerButtonPrefab is null || characterIdToButtonsMap.ContainsKey(objectName)) return null;
        var button = characterPickerButtonPrefab.Object.Copy();
        tabOverlay.AddItemToSection(sectionDataMap[DiyParentType.Character], button);
        return button.Get<CharacterPickerButton>();
    }

    private void SpawnCharacterButton(CharacterPickerButton button)
    {
        button.onButtonClickedEvent += SpawnCharacter;
        characterIdToButtonsMap[button.objectName] = button;
        characterPickerButtons.Add(button);
        GetSection(DiyParentType.Character)?.AddButtonToCharacterList(button);
        ShowWhetherSpawned(button);
        characterFilter?.UpdateCharactersList(button, isAddToList: true);
        UpdateCharactersCount(characterPickerButtons.Count, isUpdateScrollCircles: true);
    }

    private void SpawnCharacter(string characterID) => onSelectCallback?.Invoke(characterID, true, false);

    private void ShowAllWhetherSpawned() => characterPickerButtons.ForEach(ShowWhetherSpawned);

    private static void ShowWhetherSpawned(CharacterPickerButton button)
    {
        if (IsSpawned(button.objectName)) button.ForceSetSelected();
        else button.ForceSetDeselected();
    }

    /// <summary>Whether a character is in the open place or, if that isn't an own one, anywhere else in the town.</summary>
    private static bool IsSpawned(string name) =>
        ObjectPickerDelegate.GetCharacterSpawner()?.HasSpawnedCharacter(name) == true
        || (!PlaceName.Current.IsOwn && CharacterSpawner.SpawnedCharactersMap.GetValueOrDefault(name) is { Length: > 0 });

    /// <summary>A character that waits for its cell: either one of the game, or one made from photos with its picture.</summary>
    private sealed record CharacterToAddData(
        string objectName, Character? character = null, DiyObjectType diyObjectType = default, Picture? displayTexture = null,
        string displayName = "");
}
