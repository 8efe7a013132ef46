using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Touch;
using Game.GalleryClient;
using Game.Places;
using Trellum.UI;
using static Game.WorldModel.DiyObjects.DiyObjectTypeHelper;

namespace Game.Picker;

/// <summary>
/// The catalogue from which players take characters or items into a place; there is one instance for each. It is created by
/// the first place that has one, and survives scene changes.
/// </summary>
public sealed partial class ObjectPicker : Component, IDialog
{
    private static ObjectPicker? objectInstance;
    private static ObjectPicker? characterInstance;

    [Setup] private ObjectPickerType objectPickerType;
    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private List<SectionData> sectionDataList = [];
    [Setup] private List<SectionSortingData> sectionSortingDataList = [];

    private readonly Dictionary<DiyParentType, string> sectionDataMap = [];
    private readonly Dictionary<string, ObjectPickerSection> objectPickerSectionMap = [];
    private Canvas canvas = null!;
    private InitializationState initializationState;
    private Action<string, bool, bool>? onSelectCallback;

    public enum ObjectPickerType { Object, Character }

    public enum InitializationState { Uninitialized, Initializing, Initialized }

    public static ObjectPicker? ObjectInstance => objectInstance.Alive();

    public static ObjectPicker? CharacterInstance => characterInstance.Alive();

    /// <summary>Whether all characters or items that exist at the start have been added.</summary>
    public bool HasInitialized => initializationState == InitializationState.Initialized;

    private bool IsForCharacters => objectPickerType == ObjectPickerType.Character;

    protected override void OnCreated()
    {
        ref var instance = ref IsForCharacters ? ref characterInstance : ref objectInstance;
        if (!this.TryKeepAcrossScenes(ref instance)) return;
        canvas = Get<Canvas>()!;
        tabOverlay.OnDismissedEvent += OnObjectPickerDismissed;
        GameLogic.onLoadedEvent += OnSceneLoaded;
        Foreground.OnClearedEvent += Hide;
        SubscribeToOwnItems();
        OnlineGallerySceneNavigator.OnLoadedEvent += OnOnlineGalleryOpened;
        OnlineGallerySceneNavigator.OnUnloadEvent += OnOnlineGalleryClosed;
        if (IsForCharacters) SubscribeToCharacters();
        else InputHandler.OnPointerUpEvent += BringIntoView;
    }

    protected override void OnDestroyed()
    {
        if (this != objectInstance && this != characterInstance) return;
        tabOverlay.OnDismissedEvent -= OnObjectPickerDismissed;
        GameLogic.onLoadedEvent -= OnSceneLoaded;
        Foreground.OnClearedEvent -= Hide;
        UnsubscribeFromOwnItems();
        OnlineGallerySceneNavigator.OnLoadedEvent -= OnOnlineGalleryOpened;
        OnlineGallerySceneNavigator.OnUnloadEvent -= OnOnlineGalleryClosed;
        if (IsForCharacters) UnsubscribeFromCharacters();
        else InputHandler.OnPointerUpEvent -= BringIntoView;
    }

    /// <summary>Called by each place when it opens. The first call fills the catalogue.</summary>
    /// <param name="onSelectCallback">
    /// Spawns or removes a character. Arguments: its full name, whether it appears under the finger, and whether an animation is played.
    /// Null for items.
    /// </param>
    public void Initialize(Action<string, bool, bool>? onSelectCallback)
    {
        this.onSelectCallback = onSelectCallback;
        if (initializationState != InitializationState.Uninitialized) return;
        initializationState = InitializationState.Initializing;
        tabOverlay.Initialize();
        foreach (var data in sectionDataList)
        {
            sectionDataMap.Add(data.parentType, data.sectionName);
            if (objectPickerSectionMap.ContainsKey(data.sectionName)
                || tabOverlay.GetSection(data.sectionName)?.Get<ObjectPickerSection>() is not { } section)
                continue;
            objectPickerSectionMap.Add(data.sectionName, section);
            if (data.parentType == DiyParentType.Character) section.SetUpSectionForCharacter(addNewCharacterButton, AddNewCharacter);
            section.CreateTabButtons(sectionSortingDataList.Find(sorting => sorting.sectionName == data.sectionName)?.tabDataList ?? []);
        }
        if (IsForCharacters) AddBaseCharacters();
        else initializationState = InitializationState.Initialized; // ready-made items get their cells when they are listed
    }

    private ObjectPickerSection? GetSection(DiyParentType type) =>
        objectPickerSectionMap.GetValueOrDefault(sectionDataMap.GetValueOrDefault(type, ""));

    /// <summary>The section in which items of one type, or characters, are listed.</summary>
    public sealed class SectionData
    {
        [Setup] public DiyParentType parentType { get; private set; }
        [Setup] public string sectionName { get; private set; } = "";
    }

    /// <summary>The set-up of a button that filters the cells of a section.</summary>
    public sealed class SortingTabData
    {
        [Setup] public string displayName { get; private set; } = "";
        [Setup] public string sortingKey { get; private set; } = "";
    }

    /// <summary>All filter buttons of a section.</summary>
    public sealed class SectionSortingData
    {
        [Setup] public string sectionName { get; private set; } = "";
        [Setup] public List<SortingTabData> tabDataList { get; private set; } = [];
    }
}
