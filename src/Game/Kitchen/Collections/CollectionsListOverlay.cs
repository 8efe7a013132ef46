using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Trellum.UI;
using Overlay = Trellum.UI.Overlay;

namespace Game.Kitchen.Collections;

/// <summary>
/// The book of everything that can be found: tabs at the left, the cells of the chosen one at the right. There is one for the whole run,
/// and whatever is found anywhere is unlocked through it.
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
    private readonly List<CollectionList> newCollectionLists = []; // with things that nobody has looked at yet, from the top down
    private Routine? drawing;

    /// <summary>All its pages are there.</summary>
    public event Action? onInitializedEvent;

    /// <summary>Something new was found: its name, its stars, and where in the world, if it was anywhere.</summary>
    public event Action<string, int, Vector2?>? onItemUnlockedEvent;

    /// <summary>The stars have changed.</summary>
    public event Action? onUpdatedEvent;

    /// <summary>The player has looked at everything new.</summary>
    public event Action? onAllItemsViewedEvent;

    public static CollectionsListOverlay? Instance => instance.Alive();

    public bool HasInitialized { get; private set; }

    /// <summary>There is something new in it that the player hasn't looked at.</summary>
    public bool HasNews => newCollectionLists.Count > 0;

    /// <summary>Writes down that something was found, and shows it.</summary>
    /// <param name="position">Where it is in the world, if it is anywhere.</param>
    /// <param name="quietUnlock">Nobody is told.</param>
    /// <returns>Whether it is new, and the book has a page for it.</returns>
    public static bool Unlock(CollectionItemData itemData, Vector2? position, bool quietUnlock) =>
        Instance?.Unlock_Internal(itemData, position, quietUnlock) == true;

    /// <summary>Writes down that this thing was found, and shows that beside it.</summary>
    /// <param name="within">Through what it is seen, if not in the whole view.</param>
    /// <returns>Whether it is new, and the book has a page for it.</returns>
    public static bool Unlock(CollectionItemData itemData, SceneObject thing, Bounds? within = null)
    {
        if (!Unlock(itemData, thing.Position.Flat(), quietUnlock: false)) return false;
        CollectionItemNameDisplay.lastEnqueuedNameDisplay?.Follow(thing, within);
        return true;
    }

    protected override void OnCreated()
    {
        if (!this.TryOutlastScenes(ref instance)) return;
        base.OnCreated();
        Measure();
        unlockedCollectionsItemList.onCollectionsResetEvent += ResetCollections;
        unlockedCollectionsItemList.onItemsAddedEvent += DrawArrived;
        Scenes.ActiveChanged += OnSceneChanged;
        if (unlockedCollectionsItemList.HasInitialized) InitializeCollections();
        else unlockedCollectionsItemList.onInitializedEvent += InitializeCollections;
    }

    protected override void OnDestroyed()
    {
        unlockedCollectionsItemList.onCollectionsResetEvent -= ResetCollections;
        unlockedCollectionsItemList.onItemsAddedEvent -= DrawArrived;
        unlockedCollectionsItemList.onInitializedEvent -= InitializeCollections;
        Scenes.ActiveChanged -= OnSceneChanged;
    }

    /// <summary>Everything was taken away from the player.</summary>
    public void ResetCollections()
    {
        newCollectionLists.Clear();
        (prevNewCollectionIndex, nextNewCollectionIndex) = (-1, -1);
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
        DrawArrived();
    }

    /// <summary>What has a cell keeps it.</summary>
    private void DrawArrived()
    {
        StopRoutine(drawing);
        drawing = StartRoutine(Draw());
    }

    private IEnumerator<Wait> Draw()
    {
        var group = Get<ToggleGroup>()!;
        var added = 0;
        foreach (var item in unlockedCollectionsItemList.collectionDataList)
        {
            Add(item, group);
            if (++added % ITEMS_TO_LOAD_PER_FRAME == 0) yield return Wait.Frame;
        }
        foreach (var page in collectionListMap.Values) page.SetIndices();
        if (HasInitialized) yield break;
        HasInitialized = true;
        onInitializedEvent.Raise();
    }

    private void Add(CollectionItemData item, ToggleGroup group)
    {
        var page = FindOrAddPage(item.collectionName, group);
        if (page.HasItem(item.itemName)) return; // several recipes lead to it
        var cell = collectionListItemPrefab.Copy(collectionListItemParent).Get<CollectionListItem>()!;
        cell.Initialize(item.numStars);
        cell.Get<CollectionItemLikeness>()?.Initialize(item);
        cell.RegisterCollectionList(page);
        cell.Object.Active = false;
        page.AddCollectionItem(item.itemName, item.numStars, cell);
        if (unlockedCollectionsItemList.IsUnlocked(item.GetID())) page.Unlock(item.itemName, item.numStars, quiet: true);
    }

    private CollectionList FindOrAddPage(string name, ToggleGroup group)
    {
        if (collectionListMap.TryGetValue(name, out var known)) return known;
        var page = collectionListPrefab.Copy(collectionListParent).Get<CollectionList>()!;
        page.Initialize(name, group);
        page.Toggle.Changed += _ => OnCustomizationListSelected(page);
        return collectionListMap[name] = page;
    }

    private bool Unlock_Internal(CollectionItemData itemData, Vector2? position, bool quietUnlock)
    {
        if (string.IsNullOrWhiteSpace(itemData.collectionName)) itemData.collectionName = unlockedCollectionsItemList.DefaultListName;
        var page = collectionListMap.GetValueOrDefault(itemData.collectionName);
        if (page is null && (HasInitialized || !quietUnlock)) return false; // one that is still to be drawn will show it
        if (!unlockedCollectionsItemList.Unlock(itemData.GetID(), itemData.numStars)) return false;
        page?.Unlock(itemData.itemName, itemData.numStars, quietUnlock);
        if (page is not null && !quietUnlock)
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
        var place = newCollectionLists.FindIndex(other => other.Object.SiblingIndex > page.Object.SiblingIndex);
        newCollectionLists.Insert(place < 0 ? newCollectionLists.Count : place, page);
    }
}
