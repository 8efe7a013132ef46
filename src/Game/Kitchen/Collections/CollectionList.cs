using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Trellum.UI;
using Toggle = Engine.Interface.Toggle;

namespace Game.Kitchen.Collections;

/// <summary>A collection in the collection book: its tab, and the cells on its page.</summary>
public sealed class CollectionList : Component
{
    private const string COLLECTION_LIST_SELECTED_ANIM_TRIGGER = "Selected";
    private const string COLLECTION_LIST_NORMAL_ANIM_TRIGGER = "Normal";

    [Setup] private Label collectionNameText = null!;
    [Setup] private TextTemplate starCountTextTemplate = null!;
    [Setup] private SceneObject newItemsObject = null!;
    [Setup] private SceneObject completedTickObject = null!;
    [Setup] private Image? icon;
    [Setup] private Toggle? toggle;
    [Setup] private Animator? animator;

    // By the items' names, in the order of the cells.
    private readonly OrderedDictionary<string, CollectionListItem> itemMap = [];
    private readonly List<CollectionListItem> unlockedCollectionListItems = []; // not viewed yet, in the order of the cells
    private int totalStars;
    private int currentStars;

    /// <summary>Raised when the last item of a collection was unlocked, with the collection's name.</summary>
    public static event Action<string>? OnCollectionCompleted;

    public string CollectionName { get; private set; } = "";

    /// <summary>The title that players read.</summary>
    public string Title => collectionNameText.Text;

    public int NumItems => itemMap.Count;

    /// <summary>The toggle that selects this collection's tab.</summary>
    public Toggle Toggle => toggle ??= this.GetRequired<Toggle>();

    /// <summary>Whether there are unlocked items that the player hasn't viewed yet.</summary>
    public bool HasNewItems => unlockedCollectionListItems.Count > 0;

    protected override void OnDestroyed() => Toggle.Changed -= ToggleCollectionItemActive;

    public void Initialize(string collectionName, ToggleGroup group)
    {
        Toggle.Group = group;
        Toggle.Changed += ToggleCollectionItemActive;
        CollectionName = collectionName;
        CollectionLook.LoadTitle(collectionName, title => collectionNameText.Text = title);
        if (icon is not null) CollectionLook.Load(collectionName, look => icon.Picture = look.icon);
    }

    public void AddCollectionItem(string itemName, int numStars, CollectionListItem cell)
    {
        if (!itemMap.TryAdd(itemName, cell)) return;
        totalStars += numStars;
        UpdateStarCount();
    }

    public bool HasItem(string itemName) => itemMap.ContainsKey(itemName);

    /// <summary>Shows an item as unlocked.</summary>
    /// <param name="isQuiet">Whether it was unlocked earlier, so that it isn't new.</param>
    public void Unlock(string itemName, int numStars, bool isQuiet)
    {
        if (!itemMap.TryGetValue(itemName, out var cell)) return;
        var index = cell.Unlock(itemName, isQuiet);
        if (!isQuiet) MarkAsNew(cell, index);
        currentStars += numStars;
        UpdateStarCount();
        completedTickObject.Active = totalStars == currentStars;
        if (completedTickObject.Active && !isQuiet) OnCollectionCompleted.Raise(CollectionName);
    }

    /// <summary>Shows or hides the page.</summary>
    public void ToggleCollectionItemActive(bool active)
    {
        var (reached, left) = active
            ? (COLLECTION_LIST_SELECTED_ANIM_TRIGGER, COLLECTION_LIST_NORMAL_ANIM_TRIGGER)
            : (COLLECTION_LIST_NORMAL_ANIM_TRIGGER, COLLECTION_LIST_SELECTED_ANIM_TRIGGER);
        animator?.ResetTrigger(left);
        animator?.SetTrigger(reached);
        foreach (var cell in itemMap.Values) cell.Object.Active = active;
    }

    /// <summary>Numbers the cells, and shows whether the collection is complete. Call it when all cells exist.</summary>
    public void SetIndices()
    {
        var index = 0;
        foreach (var cell in itemMap.Values) cell.SetIndex(++index);
        completedTickObject.Active = totalStars == currentStars;
    }

    /// <summary>Returns the first item that the player hasn't viewed yet, or null.</summary>
    public CollectionListItem? GetNextNewItem() => unlockedCollectionListItems.FirstOrDefault();

    public void MarkItemAsSeenInCollection(string itemName)
    {
        if (!itemMap.TryGetValue(itemName, out var cell)) return;
        unlockedCollectionListItems.Remove(cell);
        if (!HasNewItems) newItemsObject.Active = false;
    }

    /// <summary>Shows all items as locked.</summary>
    public void ResetUI()
    {
        unlockedCollectionListItems.Clear();
        completedTickObject.Active = newItemsObject.Active = false;
        foreach (var cell in itemMap.Values) cell.ResetUI();
        currentStars = 0;
        UpdateStarCount();
    }

    private void MarkAsNew(CollectionListItem cell, int index)
    {
        var insertIndex = unlockedCollectionListItems.FindIndex(other => other.itemIndex > index);
        unlockedCollectionListItems.Insert(insertIndex < 0 ? unlockedCollectionListItems.Count : insertIndex, cell);
        newItemsObject.Active = true;
    }

    private void UpdateStarCount() => starCountTextTemplate.Reset().Replace("{x}", currentStars).Replace("{y}", totalStars);
}
