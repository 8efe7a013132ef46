using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Trellum.UI;
using Overlay = Trellum.UI.Overlay;

namespace Game.Kitchen.Collections;

/// <summary>
/// The collection book, which lists everything that can be unlocked: tabs on the left, the cells of the selected one on the right.
/// One instance exists during the whole run, and everything is unlocked through it.
/// </summary>
public sealed partial class CollectionsListOverlay : Overlay
{
    private const int ITEMS_TO_LOAD_PER_FRAME = 10;

    private static CollectionsListOverlay? instance;

    [Setup] private SceneObject collectionListItemParent = null!;
    [Setup] private SceneObject collectionListParent = null!;
    [Setup] private SceneObject collectionListPrefab = null!;
    [Setup] private SceneObject collectionListItemPrefab = null!;
    [Setup] private SceneObject collectionListScrollParent = null!;
    [Setup] private TextTemplate itemsHeadingText = null!;
    [Setup] private Button prevCollectionListScrollArrow = null!;
    [Setup] private Button nextCollectionListScrollArrow = null!;
    [Setup] private Button collectionListItemScrollArrow = null!;
    [Setup] private UnlockedCollectionsItemList unlockedCollectionsItemList = null!;

    private readonly OrderedDictionary<string, CollectionList> collectionListMap = [];
    private readonly List<CollectionList> newCollectionLists = []; // with items that the player hasn't viewed yet, from top to bottom
    private Routine? addCellsRoutine;

    /// <summary>Raised when all pages exist.</summary>
    public event Action? onInitializedEvent;

    /// <summary>Raised when a new item was unlocked, with its name, its stars, and its position in the world, if it has one.</summary>
    public event Action<string, int, Vector2?>? onItemUnlockedEvent;

    /// <summary>Raised when the number of stars has changed.</summary>
    public event Action? onUpdatedEvent;

    /// <summary>Raised when the player has viewed all new items.</summary>
    public event Action? onAllItemsViewedEvent;

    public static CollectionsListOverlay? Instance => instance.Alive();

    public bool HasInitialized { get; private set; }

    /// <summary>Whether there are new items that the player hasn't viewed yet.</summary>
    public bool HasNewItems => newCollectionLists.Count > 0;

    /// <summary>Saves that an item was unlocked, and shows a banner.</summary>
    /// <param name="position">The banner's position in the world; null for the middle of the view.</param>
    /// <param name="isQuiet">Whether to show nothing, and not to mark the item as new.</param>
    /// <returns>Whether the item is new, and in a collection of the book.</returns>
    public static bool Unlock(CollectionItemData itemData, Vector2? position, bool isQuiet) =>
        Instance?.Unlock_Internal(itemData, position, isQuiet) == true;

    /// <summary>Saves that an item was unlocked by an object in the world, and shows a banner next to that object.</summary>
    /// <param name="visiblePart">The part of the view in which the object is visible; null for all of it.</param>
    /// <returns>Whether the item is new, and in a collection of the book.</returns>
    public static bool Unlock(CollectionItemData itemData, SceneObject sceneObject, Bounds? visiblePart = null)
    {
        if (!Unlock(itemData, sceneObject.Position.Flat(), isQuiet: false)) return false;
        CollectionItemNameDisplay.lastEnqueuedNameDisplay?.Follow(sceneObject, visiblePart);
        return true;
    }

    protected override void OnCreated()
    {
        if (!this.TryKeepAcrossScenes(ref instance)) return;
        base.OnCreated();
        Measure();
        unlockedCollectionsItemList.onCollectionsResetEvent += ResetCollections;
        unlockedCollectionsItemList.onItemsAddedEvent += AddMissingCells;
        Scenes.ActiveChanged += OnSceneChanged;
        if (unlockedCollectionsItemList.HasInitialized) InitializeCollections();
        else unlockedCollectionsItemList.onInitializedEvent += InitializeCollections;
    }

    protected override void OnDestroyed()
    {
        unlockedCollectionsItemList.onCollectionsResetEvent -= ResetCollections;
        unlockedCollectionsItemList.onItemsAddedEvent -= AddMissingCells;
        unlockedCollectionsItemList.onInitializedEvent -= InitializeCollections;
        Scenes.ActiveChanged -= OnSceneChanged;
    }

    /// <summary>Shows all items as locked.</summary>
    public void ResetCollections()
    {
        newCollectionLists.Clear();
        prevNewCollectionIndex = -1;
        nextNewCollectionIndex = -1;
        foreach (var page in collectionListMap.Values) page.ResetUI();
        onUpdatedEvent.Raise();
    }

    private void OnSceneChanged(Scene scene)
    {
        if (IsOverlayActive) Dismiss();
    }

    private void InitializeCollections()
    {
        unlockedCollectionsItemList.onInitializedEvent -= InitializeCollections;
        AddMissingCells();
    }

    /// <summary>Adds cells for items that have none yet.</summary>
    private void AddMissingCells()
    {
        StopRoutine(addCellsRoutine);
        addCellsRoutine = StartRoutine(AddCells());
    }

    private IEnumerator<Wait> AddCells()
    {
        var group = Get<ToggleGroup>()!;
        var added = 0;
        foreach (var item in unlockedCollectionsItemList.collectionDataList)
        {
            AddCell(item, group);
            if (++added % ITEMS_TO_LOAD_PER_FRAME == 0) yield return Wait.Frame;
        }
        foreach (var page in collectionListMap.Values) page.SetIndices();
        if (HasInitialized) yield break;
        HasInitialized = true;
        onInitializedEvent.Raise();
    }

    private void AddCell(CollectionItemData item, ToggleGroup group)
    {
        var page = FindOrAddPage(item.collectionName, group);
        if (page.HasItem(item.itemName)) return; // there are several recipes for it
        var cell = collectionListItemPrefab.Copy(collectionListItemParent).Get<CollectionListItem>()!;
        cell.Initialize(item.numStars);
        cell.Get<CollectionItemPicture>()?.Initialize(item);
        cell.RegisterCollectionList(page);
        cell.Object.Active = false;
        page.AddCollectionItem(item.itemName, item.numStars, cell);
        if (unlockedCollectionsItemList.IsUnlocked(item.GetID())) page.Unlock(item.itemName, item.numStars, isQuiet: true);
    }

    private CollectionList FindOrAddPage(string name, ToggleGroup group)
    {
        if (collectionListMap.TryGetValue(name, out var known)) return known;
        var page = collectionListPrefab.Copy(collectionListParent).Get<CollectionList>()!;
        page.Initialize(name, group);
        page.Toggle.Changed += _ => OnCustomizationListSelected(page);
        return collectionListMap[name] = page;
    }

    private bool Unlock_Internal(CollectionItemData itemData, Vector2? position, bool isQuiet)
    {
        if (string.IsNullOrWhiteSpace(itemData.collectionName)) itemData.collectionName = unlockedCollectionsItemList.DefaultListName;
        var page = collectionListMap.GetValueOrDefault(itemData.collectionName);
        // Items that are unlocked quietly before their page exists are saved, and shown later.
        if (page is null && (HasInitialized || !isQuiet)) return false;
        if (!unlockedCollectionsItemList.Unlock(itemData.GetID(), itemData.numStars)) return false;
        page?.Unlock(itemData.itemName, itemData.numStars, isQuiet);
        if (page is not null && !isQuiet)
        {
            MarkAsNew(page);
            onItemUnlockedEvent.Raise(itemData.itemName, itemData.numStars, position);
        }
        onUpdatedEvent.Raise();
        return true;
    }

    private void MarkAsNew(CollectionList page)
    {
        if (newCollectionLists.Contains(page)) return;
        var insertIndex = newCollectionLists.FindIndex(other => other.Object.SiblingIndex > page.Object.SiblingIndex);
        newCollectionLists.Insert(insertIndex < 0 ? newCollectionLists.Count : insertIndex, page);
    }
}
