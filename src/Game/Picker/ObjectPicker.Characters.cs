using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Picker.Editing;
using Game.Picker.People;
using Game.Places;
using Game.Post;
using Game.UserScenes;
using Game.WorldModel.Made;
using Trellum.UI;
using static Game.WorldModel.Made.DiyObjectTypeHelper;

namespace Game.Picker;

// The cells of people. They say at any time who is out and who can be called.
public sealed partial class ObjectPicker
{
    [Setup] private CharacterDataList? characterDataList;
    [Setup] private CharacterPickerButton? characterPickerButtonPrefab;

    private readonly Dictionary<string, CharacterPickerButton> characterIdToButtonsMap = []; // by their whole names
    private readonly List<CharacterPickerButton> characterPickerButtons = [];
    private readonly Queue<CharacterToAddData> charactersToAdd = [];
    private Routine? addCharactersCoroutine;

    /// <summary>The player threw somebody away for good: how her name begins.</summary>
    public static event Action<string>? onRemoveDeletedCharacterEvent;

    /// <summary>Everybody who was waiting has a cell now.</summary>
    public static event Action? onObjectPickerFinishedInitializingEvent;

    /// <summary>Whether there are clothes that nobody has looked at.</summary>
    public event Action<bool>? onItemsUpdatedEvent;

    public IReadOnlyList<CharacterPickerButton> CharacterPickerButtons => characterPickerButtons;

    /// <summary>The cell of a person, by her whole name, or by what she is called.</summary>
    public CharacterPickerButton? GetSilhouette(string characterName) => SectionOf(DiyParentType.Character)?.GetSilhouette(characterName);

    /// <summary>Moves the list to a cell.</summary>
    public void ScrollCharacter(float characterIndex) => SectionOf(DiyParentType.Character)?.ScrollCharacter(characterIndex);

    public CharacterPickerButton? GetLastCharacterPickerButton() => characterPickerButtons.LastOrDefault();

    /// <summary>Somebody appeared in the place that is open.</summary>
    public void OnCharacterEnabled(string character) => characterIdToButtonsMap.GetValueOrDefault(character)?.ForceSetSelected();

    /// <summary>Somebody can be called.</summary>
    public void OnCharacterDisabled(string character) => characterIdToButtonsMap.GetValueOrDefault(character)?.ForceSetDeselected();

    /// <summary>Somebody was called away from another place. The next time, she can come.</summary>
    public void OnCharacterCalledHome(string character)
    {
        OnCharacterDisabled(character);
        (characterIdToButtonsMap.GetValueOrDefault(character) as CharacterSpawnerButton)?.Hop();
    }

    /// <summary>People who came with a place from afar.</summary>
    public void AddDownloadedCharacters(CharacterDataList characterData)
    {
        // A page that nobody has begun to fill will find them in the roster.
        if (initializationState != InitializationState.Uninitialized) Add(characterData.Characters);
    }

    /// <summary>Somebody whom the player put together from the game's own clothes.</summary>
    public void OnCharacterCreated(Character character) => Add(new CharacterToAddData(character.GetName(), character));

    /// <summary>Somebody made from photos.</summary>
    /// <param name="displayTexture">What she looks like.</param>
    /// <param name="objectName">Her name, "#" and the maker's id.</param>
    /// <param name="displayName">What the player calls her.</param>
    public void OnCharacterCreated(DiyObjectType diyObjectType, Picture displayTexture, string objectName, string displayName)
    {
        if (characterIdToButtonsMap.TryGetValue(objectName, out var known))
        {
            known.UpdateDisplayImage(displayTexture);
            known.DisplayName = displayName;
            return;
        }
        TextureMemoryManager.Add(displayTexture, Object);
        Add(new CharacterToAddData(objectName, diyObjectType: diyObjectType, displayTexture: displayTexture, displayName: displayName));
    }

    /// <summary>She is gone for good, from here and from the place that is open.</summary>
    public void RemoveCharactersFromLists(CharacterPickerButton button)
    {
        if (!characterPickerButtons.Remove(button)) return; // both she and her cell may say so
        characterIdToButtonsMap.Remove(button.objectName);
        SectionOf(DiyParentType.Character)?.RemoveButtonFromCharacterList(button);
        onRemoveDeletedCharacterEvent.Raise(button.CharacterName + ObjectPickerConstants.DOWNLOADED_OBJECT_DELIMITTER);
        SlideView?.RemoveLastScrollCircle();
        characterFilter?.UpdateCharactersList(button, isAddToList: false);
        previousItem = -1;
        UpdateCharactersCount(characterCount - 1, isUpdateScrollCircles: false);
        characterFilter?.ShowFamily();
        if (characterCount > 0) IncreaseCharacterSize(GetCurrentItem());
        else SelectCharacterSection(); // she was the only one of her kind
    }

    private void WatchPeople()
    {
        CharacterCustomizationMenu.OnInitializedEvent += MeetDressingRoom;
        CharacterEditorMenu.OnDisplayImageTakenEvent += OnCharacterDisplayImageUpdatedEvent;
        DIYObjectUploader.OnReturnUploadResponseEvent += DisableUploadButtonOnUploadSuccessful;
        ObjectPickerDelegate.OnCharacterSpawnedEvent += ScrollCharactersOnCharacterSpawned;
        HorizontalSlideView.onCharacterScrollCurrentItemEvent += IncreaseCharacterSize;
        HorizontalSlideView.onCharacterScrollPreviousItemEvent += DecreaseCharacterSize;
        RemoteScenesList.OnPeopleArrivedEvent += AddDownloadedCharacters;
        SpecialOutfitUnlocker.OnUnlockedEvent += ShowNewOutfits;
        characterFilter?.OnFilterButtonClickedEvent += ToggleOutfitHangerButton;
    }

    private void ShowNewOutfits() => EnableNotificationDotOnOutfitButton(true);

    private void StopWatchingPeople()
    {
        CharacterCustomizationMenu.OnInitializedEvent -= MeetDressingRoom;
        CharacterEditorMenu.OnDisplayImageTakenEvent -= OnCharacterDisplayImageUpdatedEvent;
        DIYObjectUploader.OnReturnUploadResponseEvent -= DisableUploadButtonOnUploadSuccessful;
        ObjectPickerDelegate.OnCharacterSpawnedEvent -= ScrollCharactersOnCharacterSpawned;
        HorizontalSlideView.onCharacterScrollCurrentItemEvent -= IncreaseCharacterSize;
        HorizontalSlideView.onCharacterScrollPreviousItemEvent -= DecreaseCharacterSize;
        RemoteScenesList.OnPeopleArrivedEvent -= AddDownloadedCharacters;
        SpecialOutfitUnlocker.OnUnlockedEvent -= ShowNewOutfits;
        characterFilter?.OnFilterButtonClickedEvent -= ToggleOutfitHangerButton;
    }

    /// <summary>Somebody was changed on the mat.</summary>
    private void OnCharacterDisplayImageUpdatedEvent(DiyObjectType diyObjectType, string objectName, Picture displayTexture) =>
        characterIdToButtonsMap.GetValueOrDefault(objectName)?.UpdateDisplayImage(displayTexture);

    /// <summary>Whoever was made last stands at the end of the list.</summary>
    private void ScrollCharactersOnCharacterSpawned()
    {
        if (GetLastCharacterPickerButton() is { } button) ScrollCharacter(activeCharacterButtons.IndexOf(button));
    }

    /// <summary>It comes a moment later, and lives on as well.</summary>
    private void MeetDressingRoom()
    {
        if (CharacterCustomizationMenu.Instance is not { } room) return;
        room.OnNewItemsUpdatedEvent += UpdateNewItemsNotification;
        room.OnCharacterCustomizationMenuClosedEvent += SimulateCharEditReturnPressed;
    }

    /// <summary>A dot on the cell of everybody for whom there are new clothes, and on the hanger that leads to them.</summary>
    private void UpdateNewItemsNotification()
    {
        if (CharacterCustomizationMenu.Instance?.CustomizationDelegate is not { } clothes) return;
        foreach (var button in characterPickerButtons) button.ShowNotificationButton(clothes.CharacterHasNewUnlocks(button.objectName));
        EnableNotificationDotOnOutfitButton(clothes.HasNewUnlocks);
        if (clothes.HasNewUnlocks && !characterPickerButtons.Exists(static button => button.HasUnlockedOutfits)) onItemsUpdatedEvent.Raise(false);
    }

    private void AddBaseCharacters()
    {
        if (characterDataList is not null) Add(characterDataList.Everybody);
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

    /// <summary>A few cells a frame. Whoever else is announced in this frame follows in the next.</summary>
    private IEnumerator<Wait> ActuallyAddCharacters()
    {
        var section = SectionOf(DiyParentType.Character);
        section?.OnStartLoading();
        var start = Time.Real;
        while (charactersToAdd.TryDequeue(out var next))
        {
            if (next.character is { } character) AddCharacter(character);
            else AddDiyCharacter(next.diyObjectType, next.displayTexture!, next.objectName, next.displayName);
            TextureMemoryManager.Remove(next.displayTexture, Object);
            if (charactersToAdd.Count > 0 && Time.Real - start < WorkInAFrame) continue;
            yield return Wait.Frame;
            start = Time.Real;
        }
        initializationState = InitializationState.Initialized;
        section?.OnFinishLoading();
        characterFilter?.ShowFamily();
        onObjectPickerFinishedInitializingEvent.Raise();
    }

    private void AddCharacter(Character character)
    {
        if (character.IsGone || MakeCell(character.GetName()) is not { } button) return;
        button.Draw(character);
        SpawnCharacterButton(button);
    }

    private void AddDiyCharacter(DiyObjectType diyObjectType, Picture displayTexture, string objectName, string displayName)
    {
        if (MakeCell(objectName) is not { } button) return;
        button.DrawDiy(diyObjectType, displayTexture, objectName, displayName, enterNamePanel);
        SpawnCharacterButton(button);
    }

    /// <summary>A cell for somebody who has none.</summary>
    private CharacterPickerButton? MakeCell(string objectName)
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
        SectionOf(DiyParentType.Character)?.AddButtonToCharacterList(button);
        ShowWhetherOut(button);
        characterFilter?.UpdateCharactersList(button, isAddToList: true);
        UpdateCharactersCount(characterPickerButtons.Count, isUpdateScrollCircles: true);
    }

    private void SpawnCharacter(string characterID) => onSelectCallback?.Invoke(characterID, true, false);

    private void ShowWhoIsOut() => characterPickerButtons.ForEach(ShowWhetherOut);

    private static void ShowWhetherOut(CharacterPickerButton button)
    {
        if (IsOut(button.objectName)) button.ForceSetSelected();
        else button.ForceSetDeselected();
    }

    /// <summary>In a place of the town: she is in any of them. In one that players built: she is here.</summary>
    private static bool IsOut(string name) =>
        ObjectPickerDelegate.GetCharacterSpawner()?.HasSpawnedCharacter(name) == true
        || (!PlaceName.Here.IsOwn && CharacterSpawner.SpawnedCharactersMap.GetValueOrDefault(name) is { Length: > 0 });

    /// <summary>Somebody who waits for her cell: one who looks like herself, or one made from photos.</summary>
    private sealed record CharacterToAddData(
        string objectName, Character? character = null, DiyObjectType diyObjectType = default, Picture? displayTexture = null, string displayName = "");
}
