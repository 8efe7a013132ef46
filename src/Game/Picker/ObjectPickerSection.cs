/*
 * Keeps a section's character cells and item cells in two lists, and passes cells on to an
 * optional culler for scrolling. Character cells are filtered by sorting tabs, which call back
 * into `Sort`; item cells are instead enabled or disabled by the limit a tutorial sets. Once
 * `SetUpSectionForCharacter` has run, each enabling resets the filter and waits until loading is
 * reported as finished. The loader brackets its work with `OnStartLoading` and `OnFinishLoading`,
 * and without the second call that wait does not end.
 */
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.GalleryClient;
using Game.Picker.People;

namespace Game.Picker;

/// <summary>A section of a catalogue: the cells that belong to it, and which of them are shown.</summary>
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
    /// <summary>
    /// Keyed by the tab's display name, not its sorting key; tutorials find and limit the tabs by
    /// that name.
    /// </summary>
    private readonly OrderedDictionary<string, SortingTabButton> sortingButtonMap = [];
    private SortingTabButton? currentSortingTabButton;
    private ObjectPicker.InitializationState initState;
    private Button? addNewCharacterButton;
    private bool isCharacterSection;

    /// <summary>The key of the filter that is applied.</summary>
    public string CurrentSortingKey { get; private set; } = MAIN_SORTING_KEY;

    /// <summary>The cells of the items that are listed now.</summary>
    public IReadOnlyList<DIYSpawnButton> DIYButtonsList => diyButtonsList;

    protected override void OnEnabled()
    {
        // Starts on enabling only, so a section set up for characters while already enabled first
        // loads when it is enabled again.
        if (isCharacterSection) StartRoutine(LoadSection());
    }

    protected override void OnDisabled() => loadingUi?.StopLoadingUI();

    /// <summary>Called when further cells are about to be added.</summary>
    public void OnStartLoading() => initState = ObjectPicker.InitializationState.Initializing;

    public void OnFinishLoading() => initState = ObjectPicker.InitializationState.Initialized;

    /// <summary>Creates the buttons that filter the cells.</summary>
    public void CreateTabButtons(IReadOnlyList<ObjectPicker.SortingTabData> tabDataList)
    {
        if (tabButtonPrefab is null) return;
        foreach (var data in tabDataList)
        {
            var tab = tabButtonPrefab.Object.Copy(tabButtonParent ?? Object).Get<SortingTabButton>()!;
            tab.Draw(data.displayName, data.sortingKey, Sort);
            // With two tabs of the same display name, both are created but only the first can be
            // looked up here.
            sortingButtonMap.TryAdd(data.displayName, tab);
            if (data.sortingKey != MAIN_SORTING_KEY) continue;
            currentSortingTabButton = tab;
            tab.OnSelect();
        }
    }

    /// <summary>Makes this the section for characters.</summary>
    /// <param name="newCharacterButton">Hidden until all characters are listed.</param>
    /// <param name="createNewInGameCharacterCallback">Called when that button is pressed.</param>
    public void SetUpSectionForCharacter(Button? newCharacterButton, Action createNewInGameCharacterCallback)
    {
        isCharacterSection = true;
        addNewCharacterButton = newCharacterButton;
        // Each call subscribes the callback again, so a second call with the same button would run
        // it twice per press.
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
        // Applies a running tutorial's limit to cells listed after it was set.
        button.ToggleButtons(IsAllowed(button));
        scrollViewCuller?.Add(button);
    }

    /// <summary>Forgets the listed items, before others are listed.</summary>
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
        // Without a tab or a match in the map, the tab that was current stays selected, although
        // the filter key has changed.
        currentSortingTabButton = tabButton ?? sortingButtonMap.GetValueOrDefault(CurrentSortingKey) ?? currentSortingTabButton;
        currentSortingTabButton?.OnSelect();
        // The culler is emptied and refilled so that it holds just the character cells that pass
        // the filter.
        scrollViewCuller?.Clear();
        foreach (var button in characterButtonsList)
        {
            // With "DIY" a cell shows if `IsDiy` is true. With "Char" the right-hand comparison is
            // false, so cells with `IsDiy` false show; any other key except "All" acts like
            // "Char".
            button.Object.Active = CurrentSortingKey == MAIN_SORTING_KEY || button.IsDiy == (CurrentSortingKey == DIY_SORTING_KEY);
            if (button.Object.Active) scrollViewCuller?.Add(button);
        }
    }

    private IEnumerator<Wait> LoadSection()
    {
        Sort(MAIN_SORTING_KEY, null); // not after the wait, during which the player may choose a tab
        if (initState != ObjectPicker.InitializationState.Initialized)
        {
            loadingUi?.StartLoadingUI();
            ToggleNewCharacterButton(false);
        }
        // The `finally` also runs if the routine is disposed during the wait, so the indicator
        // stops and the button returns then too.
        try { yield return Wait.Until(() => initState == ObjectPicker.InitializationState.Initialized); }
        finally
        {
            loadingUi?.StopLoadingUI();
            ToggleNewCharacterButton(true);
        }
    }
}
