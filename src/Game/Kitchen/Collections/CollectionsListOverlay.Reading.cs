/*
 * Controls what the player sees of the open book: which tabs and page are shown, how far both
 * columns are scrolled, and which arrows point to new items. Measure has to run first, because all
 * scrolling is calculated from the row heights that it stores. Show then picks a page, and
 * ShowPage scrolls to it and counts its visible new items as viewed. Scrolling, by the player or
 * by an arrow, leads to the same two update methods, which shorten newCollectionLists and find the
 * nearest entries above and below the visible tabs.
 */
using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.App.Storing;
using Game.Guided;

namespace Game.Kitchen.Collections;

// Opens the book, turns its pages, and finds new items.
public sealed partial class CollectionsListOverlay
{
    private const float ScrollTolerance = 0.5f; // for rounding errors after scrolling to the end

    /// <summary>Scenes in which the book may show only tutorials and new items, depending on which tutorials are finished.</summary>
    private static readonly HashSet<string> TutorialScenes =
        ["DIY_Picnic_Scene", "Serialized_DIY_Picnic_Scene", "DIY_Birthday_Scene", "Serialized_DIY_Birthday_Scene"];

    /// <summary>
    /// The order matters: the first one with new items is selected, and the last one in the book is
    /// the fallback.
    /// </summary>
    private static readonly string[] TutorialCollections = ["Birthday Tutorials", "Outdoor Tutorials", "Main Tutorials"];

    private SceneObject collectionListItemContainer = null!; // the visible part of the column of cells
    private float collectionListItemPrefabRectHeight; // of a row, with the space below it
    private float collectionListPrefabRectHeight;
    private float collectionListTopPadding;
    /// <summary>
    /// This and the next field are positions in newCollectionLists, not among the tabs; -1 means
    /// that there is none in that direction.
    /// </summary>
    private int prevNewCollectionIndex = -1;
    private int nextNewCollectionIndex = -1;
    /// <summary>
    /// Decided anew by each Show. While it is true, the scroll handlers leave the arrows of the
    /// tabs alone.
    /// </summary>
    private bool showOnlyTutorialItems;

    private CollectionList? ShownPage => collectionListMap.Values.FirstOrDefault(static page => page.Toggle.IsOn);

    /// <summary>The number of the last cell that is completely visible.</summary>
    private int LastVisibleIndex
    {
        get
        {
            // The last row needs no space below it, so one spacing is added before dividing. With
            // cells of 100, a spacing of 10 and a window of 320, (320 + 10 + 0.5) / 110 gives 3
            // whole rows; without the spacing it would give 2.
            var spacing = collectionListItemParent.Get<Column>()!.Spacing;
            var bottom = GetScrollPosition(collectionListItemParent) + GetHeight(collectionListItemContainer);
            return (int)((bottom + spacing + ScrollTolerance) / collectionListItemPrefabRectHeight);
        }
    }

    [Operation]
    public override void Show()
    {
        Foreground.Take(this);
        base.Show();
        // In these scenes the book is limited until PicnicScene is finished, and again once
        // Wallpaper is finished; in between it shows everything.
        showOnlyTutorialItems = TutorialScenes.Contains(Scenes.Active.Name)
            && (HasFinished(TutorialManager.Tutorials.Wallpaper) || !HasFinished(TutorialManager.Tutorials.PicnicScene));
        if (showOnlyTutorialItems)
        {
            SetActive(prevCollectionListScrollArrow, false);
            SetActive(nextCollectionListScrollArrow, false);
            SetShowOnlyTutorialCollections(true);
        }
        else UpdateCollectionListScrollIndices();
        // The book can be opened before AddCells has made the first page.
        if (collectionListMap.Count == 0) return;
        var page = ShownPage ?? collectionListMap.GetAt(0).Value;
        page.Toggle.IsOn = true;
        // Cells are created inactive. They are shown here directly, so that this doesn't depend on
        // a Changed event from a toggle that may have been on already.
        page.ToggleCollectionItemActive(true);
        ShowPage(page);
    }

    [Operation]
    public override void Dismiss()
    {
        // Makes all tabs active again, so that the limit doesn't last beyond this visit.
        SetShowOnlyTutorialCollections(false);
        base.Dismiss();
        Foreground.Leave(this);
    }

    /// <summary>Scrolls up to a collection with new items.</summary>
    [Operation]
    public void ScrollToPreviousNewCollectionList()
    {
        if (prevNewCollectionIndex >= 0) ScrollToNewPage(prevNewCollectionIndex, prevCollectionListScrollArrow);
    }

    /// <summary>Scrolls down to a collection with new items.</summary>
    [Operation]
    public void ScrollToNextNewCollectionList()
    {
        if (nextNewCollectionIndex >= 0 && nextNewCollectionIndex < newCollectionLists.Count)
            ScrollToNewPage(nextNewCollectionIndex, nextCollectionListScrollArrow);
    }

    /// <summary>Scrolls down to the next new item on the page.</summary>
    [Operation]
    public void ScrollToNextNewCollectionListItem()
    {
        if (ShownPage is not { } page || page.GetNextNewItem() is not { } cell) return;
        // Puts the cell at the top: number 4 with rows of 110 goes to 330, unless the column ends
        // earlier.
        Scroll(collectionListItemParent, collectionListItemContainer, collectionListItemPrefabRectHeight * (cell.itemIndex - 1));
        OnCollectionListItemScrollUpdate();
        if (page.HasNewItems) return;
        newCollectionLists.Remove(page);
        SetActive(collectionListItemScrollArrow, false);
    }

    /// <summary>Updates the arrows after the tabs were scrolled.</summary>
    [Operation]
    public void OnCollectionListScrollUpdate()
    {
        if (showOnlyTutorialItems) return;
        UpdateCollectionListScrollIndices();
        // UpdateCollectionListScrollIndices only turns arrows on, so they are turned off here.
        if (prevNewCollectionIndex < 0) SetActive(prevCollectionListScrollArrow, false);
        if (nextNewCollectionIndex < 0) SetActive(nextCollectionListScrollArrow, false);
    }

    /// <summary>Counts all visible items as viewed after the cells were scrolled.</summary>
    [Operation]
    public void OnCollectionListItemScrollUpdate()
    {
        // Without new items nothing happens, so onAllItemsViewedEvent isn't raised again by later
        // scrolling.
        if (ShownPage is not { HasNewItems: true } page) return;
        var lastVisible = LastVisibleIndex;
        while (page.GetNextNewItem() is { } cell)
        {
            // Only the lower edge is checked, so items above the visible part count as viewed too.
            // A new item further down ends the method, and the arrow to it stays.
            if (cell.itemIndex > lastVisible) return;
            cell.MarkItemAsSeen();
            newCollectionLists.Remove(page);
        }
        if (!showOnlyTutorialItems) UpdateCollectionListScrollIndices();
        if (newCollectionLists.Count == 0) onAllItemsViewedEvent.Raise();
        SetActive(collectionListItemScrollArrow, false);
    }

    private static bool HasFinished(TutorialManager.Tutorials tutorial) => TutorialSerializer.HasFinishedTutorial(tutorial);

    /// <summary>
    /// Has to run before the book is shown or scrolled. It takes the row heights from the prefabs,
    /// so all cells must be equally high, and all tabs too.
    /// </summary>
    private void Measure()
    {
        var cells = collectionListItemParent.Get<Column>()!;
        var tabs = collectionListParent.Get<Column>()!;
        collectionListItemContainer = collectionListItemParent.Parent!;
        collectionListItemPrefabRectHeight = GetHeight(collectionListItemPrefab) + cells.Spacing;
        collectionListPrefabRectHeight = GetHeight(collectionListPrefab) + tabs.Spacing;
        collectionListTopPadding = tabs.Padding.Top;
        collectionListScrollParent.Get<ScrollView>()!.Changed += _ => OnCollectionListScrollUpdate();
        collectionListItemContainer.Get<ScrollView>()!.Changed += _ => OnCollectionListItemScrollUpdate();
    }

    /// <summary>
    /// Called for a tab that is turned off as well as for one that is turned on; only the latter
    /// shows its page.
    /// </summary>
    private void OnCustomizationListSelected(CollectionList page)
    {
        itemsHeadingText.Reset().Replace("{x}", page.Toggle.IsOn ? page.Title : "");
        if (page.Toggle.IsOn) ShowPage(page);
    }

    /// <summary>Shows a page from its top.</summary>
    private void ShowPage(CollectionList page)
    {
        ShowTab(page);
        Scroll(collectionListItemParent, collectionListItemContainer, 0);
        SetActive(collectionListItemScrollArrow, page.HasNewItems);
        OnCollectionListItemScrollUpdate();
    }

    /// <summary>Scrolls until all of a tab is visible, and half of its neighbours, which shows that there are more.</summary>
    private void ShowTab(CollectionList page)
    {
        // Positions in the column count downwards as negative numbers. With rows of 100, a window
        // of 400 and a tab whose middle is at 550, the scroll position may be 250 to 450; from 0
        // it moves to 250, which shows the tab and half of the next one.
        var middle = -Frame.Of(page.Object).Position.Y;
        var lowest = middle + collectionListPrefabRectHeight - GetHeight(collectionListScrollParent);
        var highest = middle - collectionListPrefabRectHeight;
        // A position within the limits is kept, so a visible tab doesn't jump. Math.Clamp throws
        // if lowest is above highest, so the window must be at least two rows high.
        Scroll(collectionListParent, collectionListScrollParent, Math.Clamp(GetScrollPosition(collectionListParent), lowest, highest));
    }

    private void SetShowOnlyTutorialCollections(bool isLimited)
    {
        // Names without a page in the book are left out.
        var tutorials = TutorialCollections.Select(name => collectionListMap.GetValueOrDefault(name)).OfType<CollectionList>().ToList();
        foreach (var page in collectionListMap.Values) page.Object.Active = !isLimited || page.HasNewItems || tutorials.Contains(page);
        if (!isLimited || tutorials.Count == 0) return;
        // Prefers a tutorial with new items, then the topmost collection with new items, then the
        // last tutorial.
        var selected = tutorials.Find(static page => page.HasNewItems) ?? newCollectionLists.FirstOrDefault() ?? tutorials[^1];
        selected.Toggle.IsOn = true; // also counts its visible items as viewed
    }

    /// <summary>Finds the nearest collections with new items above and below the visible tabs.</summary>
    private void UpdateCollectionListScrollIndices()
    {
        prevNewCollectionIndex = -1;
        nextNewCollectionIndex = -1;
        // Without the padding, the first tab starts at 0 and each one at its sibling index times
        // the row height.
        var top = GetScrollPosition(collectionListParent) - collectionListTopPadding;
        var bottom = top + GetHeight(collectionListScrollParent);
        // Relies on the order from top to bottom: later matches above replace earlier ones, and
        // the first one below ends the search. With rows of 110, top 210 and bottom 540, tab 0 is
        // above and tab 5, at 550, is below. Tab 1 ends at 220, so it is partly visible and counts
        // as neither.
        for (var i = 0; i < newCollectionLists.Count; i++)
        {
            var tab = collectionListPrefabRectHeight * newCollectionLists[i].Object.SiblingIndex;
            if (tab + collectionListPrefabRectHeight <= top)
            {
                prevNewCollectionIndex = i;
                SetActive(prevCollectionListScrollArrow, true);
            }
            else if (tab > bottom)
            {
                nextNewCollectionIndex = i;
                SetActive(nextCollectionListScrollArrow, true);
                return;
            }
        }
    }

    private void ScrollToNewPage(int index, Button arrow)
    {
        var position = collectionListPrefabRectHeight * newCollectionLists[index].Object.SiblingIndex;
        Scroll(collectionListParent, collectionListScrollParent, position);
        // Hidden before the update, which shows it again if there is another such collection
        // further on.
        SetActive(arrow, false);
        UpdateCollectionListScrollIndices();
    }

    private static void SetActive(Button arrow, bool active) => arrow.Object.Active = active;

    private static float GetHeight(SceneObject part) => Frame.Of(part).Size.Y;

    private static float GetScrollPosition(SceneObject column) => Frame.Of(column).Position.Y;

    /// <summary>Scrolls a column to a position, but not beyond its end.</summary>
    private static void Scroll(SceneObject column, SceneObject window, float position)
    {
        window.Get<ScrollView>()!.Stop();
        // A column shorter than its window gets the limit 0 instead of a negative one, for which
        // Math.Clamp would throw. A column of 1000 in a window of 400 stops at 600.
        Frame.Of(column).Position = new Vector2(0, Math.Clamp(position, 0, Math.Max(0, GetHeight(column) - GetHeight(window))));
    }
}
