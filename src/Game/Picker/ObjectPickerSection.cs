using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Picker.People;
using Game.Post;

namespace Game.Picker;

/// <summary>A page of the catalogue: which cells belong to it, and which of them are shown.</summary>
public sealed partial class ObjectPickerSection : Component
{
    public const string MAIN_SORTING_KEY = "All";
    public const string CHAR_SORTING_KEY = "Char";
    public const string DIY_SORTING_KEY = "DIY";

    [Setup] private SortingTabButton? tabButtonPrefab;
    [Setup] private SceneObject? tabButtonParent;
    [Setup] private GalleryLoaderUI? loadingUi;
    [Setup] private ScrollViewFocusCharacter? scrollViewFocusCharacter;
    [Setup] private ScrollViewCuller? scrollViewCuller;

    private readonly List<CharacterPickerButton> characterButtonsList = [];
    private readonly List<DIYSpawnButton> diyButtonsList = [];
    private readonly OrderedDictionary<string, SortingTabButton> sortingButtonMap = [];
    private SortingTabButton? currentSortingTabButton;
    private ObjectPicker.InitializationState initState;
    private Button? addNewCharacterButton;
    private bool isCharacterSection;

    /// <summary>The sort that is shown.</summary>
    public string CurrentSortingKey { get; private set; } = MAIN_SORTING_KEY;

    /// <summary>The cells of things that are listed now.</summary>
    public IReadOnlyList<DIYSpawnButton> DIYButtonsList => diyButtonsList;

    protected override void OnEnabled()
    {
        if (isCharacterSection) StartRoutine(LoadSection());
    }

    protected override void OnDisabled() => loadingUi?.StopLoadingUI();

    /// <summary>More cells are on their way.</summary>
    public void OnStartLoading() => initState = ObjectPicker.InitializationState.Initializing;

    public void OnFinishLoading() => initState = ObjectPicker.InitializationState.Initialized;

    /// <summary>Makes the buttons that leave only some of the cells.</summary>
    public void CreateTabButtons(IReadOnlyList<ObjectPicker.SortingTabData> tabDataList)
    {
        if (tabButtonPrefab is null) return;
        foreach (var data in tabDataList)
        {
            var tab = tabButtonPrefab.Object.Copy(tabButtonParent ?? Object).Get<SortingTabButton>()!;
            tab.Draw(data.displayName, data.sortingKey, Sort);
            sortingButtonMap.TryAdd(data.displayName, tab);
            if (data.sortingKey != MAIN_SORTING_KEY) continue;
            currentSortingTabButton = tab;
            tab.OnSelect();
        }
    }

    /// <summary>People are found here.</summary>
    /// <param name="newCharacterButton">Rests until everybody is listed.</param>
    /// <param name="createNewInGameCharacterCallback">Makes a new person.</param>
    public void SetUpSectionForCharacter(Button? newCharacterButton, Action createNewInGameCharacterCallback)
    {
        (isCharacterSection, addNewCharacterButton) = (true, newCharacterButton);
        addNewCharacterButton?.OnClick += createNewInGameCharacterCallback;
    }

    public void ToggleNewCharacterButton(bool isActive) => addNewCharacterButton?.Object.Active = isActive;

    public void AddButtonToCharacterList(CharacterPickerButton button)
    {
        characterButtonsList.Add(button);
        scrollViewCuller?.Add(button);
    }

    public void RemoveButtonFromCharacterList(CharacterPickerButton button)
    {
        characterButtonsList.Remove(button);
        scrollViewCuller?.Remove(button);
    }

    public void AddButtonToDIYObjectsList(DIYSpawnButton button)
    {
        diyButtonsList.Add(button);
        button.ToggleButtons(IsFree(button));
        scrollViewCuller?.Add(button);
    }

    /// <summary>Another list follows.</summary>
    public void ClearDIYObjectsList()
    {
        diyButtonsList.Clear();
        scrollViewCuller?.Clear();
    }

    public CharacterPickerButton? GetSilhouette(string characterName) => scrollViewFocusCharacter?.GetSilhouette(characterName);

    public void ScrollCharacter(float characterIndex) => scrollViewFocusCharacter?.ScrollCharacter(characterIndex);

    private void Sort(string sortingKey, SortingTabButton? tabButton)
    {
        CurrentSortingKey = string.IsNullOrWhiteSpace(sortingKey) ? MAIN_SORTING_KEY : sortingKey;
        currentSortingTabButton?.Deselect();
        currentSortingTabButton = tabButton ?? sortingButtonMap.GetValueOrDefault(CurrentSortingKey) ?? currentSortingTabButton;
        currentSortingTabButton?.OnSelect();
        scrollViewCuller?.Clear();
        foreach (var button in characterButtonsList)
        {
            button.Object.Active = CurrentSortingKey == MAIN_SORTING_KEY || button.IsDiy == (CurrentSortingKey == DIY_SORTING_KEY);
            if (button.Object.Active) scrollViewCuller?.Add(button);
        }
    }

    private IEnumerator<Wait> LoadSection()
    {
        if (initState != ObjectPicker.InitializationState.Initialized)
        {
            loadingUi?.StartLoadingUI();
            ToggleNewCharacterButton(false);
        }
        try { yield return Wait.Until(() => initState == ObjectPicker.InitializationState.Initialized); }
        finally
        {
            loadingUi?.StopLoadingUI();
            ToggleNewCharacterButton(true);
        }
        Sort(MAIN_SORTING_KEY, null);
    }
}
