using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Touch;
using Game.GalleryClient;
using Game.Places;
using Game.WorldModel.DiyObjects;
using Trellum.UI;
using static Game.WorldModel.DiyObjects.DiyObjectTypeHelper;

namespace Game.Picker;

/// <summary>
/// The catalogue from which players take characters or items into a place; there is one instance for each. It is created by
/// the first place that has one, and survives scene changes. The place behind it isn't paused.
/// </summary>
public sealed partial class ObjectPicker : Component, IDialog
{
    private const string CloseTrigger = "Down";

    private static ObjectPicker? objectInstance;
    private static ObjectPicker? characterInstance;

    [Setup] private ObjectPickerType objectPickerType;
    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private List<SectionData> sectionDataList = [];
    [Setup] private List<SectionSortingData> sectionSortingDataList = [];
    [Setup] private Animator? characterAnimator; // its clip for "Down" closes the catalogue when it ends
    [Setup] private EnterNamePanel? enterNamePanel;

    private readonly Dictionary<DiyParentType, string> sectionDataMap = [];
    private readonly Dictionary<string, ObjectPickerSection> objectPickerSectionMap = [];
    private Canvas canvas = null!;
    private InitializationState initializationState;

    /// <summary>Raised when the player closes the catalogue.</summary>
    public event Action? OnDismissedButtonPressEvent;

    /// <summary>Raised whenever the catalogue has been closed.</summary>
    public event Action? OnObjectPickerDismissedEvent;

    public enum ObjectPickerType { Object, Character }

    public enum InitializationState { Uninitialized, Initializing, Initialized }

    public static ObjectPicker? ObjectInstance => objectInstance.Alive();

    public static ObjectPicker? CharacterInstance => characterInstance.Alive();

    /// <summary>Whether all characters or items that exist at the start have been added.</summary>
    public bool HasInitialized => initializationState == InitializationState.Initialized;

    public bool IsOpen => tabOverlay.IsOverlayActive;

    Trellum.UI.Overlay? IDialog.Panel => tabOverlay;

    private bool IsForCharacters => objectPickerType == ObjectPickerType.Character;

    protected override void OnCreated()
    {
        ref var instance = ref IsForCharacters ? ref characterInstance : ref objectInstance;
        if (!this.TryKeepAcrossScenes(ref instance)) return;
        canvas = Get<Canvas>()!;
        itemCells = new ItemCells(this, spawnButtonPrefab, ownButtonPrefab, enterNamePanel);
        CreateCharacterPage();
        tabOverlay.OnDismissedEvent += OnObjectPickerDismissed;
        GameLogic.onLoadedEvent += OnSceneLoaded;
        Foreground.OnClearedEvent += Hide;
        DIYObject.onDiyObjectDeletedStaticEvent += OnDiyObjectDeleted;
        OnlineGallerySceneNavigator.OnLoadedEvent += OnOnlineGalleryOpened;
        OnlineGallerySceneNavigator.OnUnloadEvent += OnOnlineGalleryClosed;
        if (IsForCharacters) SubscribeToCharacters();
        else SubscribeToItems();
    }

    protected override void OnDestroyed()
    {
        if (this != objectInstance && this != characterInstance) return;
        tabOverlay.OnDismissedEvent -= OnObjectPickerDismissed;
        GameLogic.onLoadedEvent -= OnSceneLoaded;
        Foreground.OnClearedEvent -= Hide;
        DIYObject.onDiyObjectDeletedStaticEvent -= OnDiyObjectDeleted;
        OnlineGallerySceneNavigator.OnLoadedEvent -= OnOnlineGalleryOpened;
        OnlineGallerySceneNavigator.OnUnloadEvent -= OnOnlineGalleryClosed;
        if (IsForCharacters) UnsubscribeFromCharacters();
        else UnsubscribeFromItems();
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

    [Operation]
    public void Show()
    {
        canvas.Enabled = true;
        Get<ObjectPickerRedesigned>()?.OnShow();
        ShowCurrentSection();
        if (IsForCharacters) OnCharacterPickerOpen();
    }

    /// <summary>Shows the section that was open last, or the first one if that is hidden now.</summary>
    public void ShowCurrentSection()
    {
        var last = tabOverlay.SectionName;
        ForcedShowSection(
            HasTab(last) ? last : tabOverlay.Sections.Select(static section => section.Object.Name).FirstOrDefault(HasTab) ?? last);

        bool HasTab(string section) => tabOverlay.GetTabButton(section) is { Object.Active: true };
    }

    [Operation]
    public void ForcedShowSection(string section) => tabOverlay.ShowSection(section);

    [Operation]
    public void OnBackButtonPressed()
    {
        if (!TryPlayCloseAnimation()) Hide();
        OnDismissedButtonPressEvent.Raise();
    }

    [Operation]
    public void Hide()
    {
        if (tabOverlay.IsOverlayActive) tabOverlay.Dismiss();
    }

    /// <param name="enableInputs">Whether the place can be touched from now on.</param>
    public void Dismiss(bool enableInputs)
    {
        Hide();
        InputHandler.Instance?.EnableInputs = enableInputs;
    }

    /// <summary>Closes the catalogue and its questions at once, as the place in which it was opened may be gone already.</summary>
    public void Disable()
    {
        foreach (var overlay in Object.AllBelow<Trellum.UI.Overlay>())
            if (overlay.IsOverlayActive) overlay.Dismiss();
        canvas.Enabled = false;
    }

    /// <summary>Changes the display name of an item or character.</summary>
    public void UpdateDisplayNameForButton(DiyObjectType objectType, string objectName, string displayName)
    {
        if (IsCharacter(objectType)) characterRow.Find(objectName)?.DisplayName = displayName;
        else itemCells.Find(objectName)?.DisplayName = displayName;
    }

    void IDialog.Close()
    {
        if (isHangerButtonPressed) SimulateCharEditReturnPressed();
        else OnBackButtonPressed();
    }

    /// <summary>Returns the section in which items of a type, or characters, are listed. Null before <see cref="Initialize"/>.</summary>
    internal ObjectPickerSection? GetSection(DiyParentType type) =>
        objectPickerSectionMap.GetValueOrDefault(sectionDataMap.GetValueOrDefault(type, ""));

    internal void AddToSection(DiyParentType type, SceneObject cell) => tabOverlay.AddItemToSection(sectionDataMap[type], cell);

    private bool TryPlayCloseAnimation()
    {
        if (characterAnimator is not { IsActiveAndEnabled: true } animator || !animator.HasTrigger(CloseTrigger)) return false;
        animator.SetTrigger(CloseTrigger);
        return true;
    }

    private void OnObjectPickerDismissed()
    {
        SimulateCharEditReturnPressed();
        Get<ObjectPickerRedesigned>()?.OnDismiss();
        OnObjectPickerDismissedEvent.Raise();
        canvas.Enabled = false;
    }

    /// <summary>Makes room for the gallery. The filter is reset, because it could hide characters that are downloaded there.</summary>
    private void OnOnlineGalleryOpened()
    {
        Get<ObjectPickerRedesigned>()?.SlideOut();
        if (characterFilter is { isFilterButtonPressed: true }) ResetFilterButtonsImage();
    }

    private void OnOnlineGalleryClosed()
    {
        if (IsOpen) Get<ObjectPickerRedesigned>()?.SlideIn();
    }

    /// <summary>Closes the catalogue, if it is still open from the previous place, and updates which characters are in a place.</summary>
    private void OnSceneLoaded()
    {
        Disable();
        characterRow.ShowWhetherSpawned();
    }

    /// <summary>Removes the cell of a deleted item or character.</summary>
    private void OnDiyObjectDeleted(DIYObject diyObject)
    {
        if (IsForCharacters)
        {
            if (characterRow.Find(diyObject.Name) is not { } character) return;
            RemoveCharactersFromLists(character);
            character.Object.Destroy();
        }
        else if (GetOwnButton(diyObject.Name) is { } button)
        {
            RemoveButtonCompletely(button.buttonObjectType, button);
            button.Object.Destroy();
        }
    }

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
