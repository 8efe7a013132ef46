using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.Picker;

namespace Game.Gallery;

// The tabs of a section, each for one kind of objects. A tab filters the existing cards, and requests more as the player scrolls.
public sealed partial class OnlineGalleryGenerator
{
    private const string MAIN_SORTING_KEY = "All";

    [Setup] private List<SortingTabData> sotringDataList = [];
    [Setup] private SortingTabButton? tabSortingButton;
    [Setup] private SceneObject? sortingButtonsParent;

    private readonly Dictionary<string, CardList> lists = []; // by sorting keys; each has its own offset
    private SortingTabButton? currentSortingTabButton;

    private string SortingKey => currentSortingTabButton?.SortingKey ?? MAIN_SORTING_KEY;

    private CardList CurrentList =>
        lists.TryGetValue(SortingKey, out var list) ? list : lists[SortingKey] = new CardList(RequestedKind ?? $"{fetchObjectType}");

    private string? RequestedKind => SortingKey == MAIN_SORTING_KEY ? subObjectType?.ToString() : SortingKey;

    private IEnumerable<ObjectGalleryButton> ShownCards => CurrentGalleryButtonsMap.Values.Where(IsOfChosenKind);

    private void CreateSortingTabs()
    {
        if (tabSortingButton is null) return;
        foreach (var data in sotringDataList)
        {
            var tab = tabSortingButton.Object.Copy(sortingButtonsParent).Get<SortingTabButton>()!;
            tab.Draw(data.display_name, data.sorting_key, Sort, data.picture);
            if (data.sorting_key != MAIN_SORTING_KEY) continue;
            currentSortingTabButton = tab;
            tab.OnSelect();
        }
    }

    private void Sort(string key, SortingTabButton? tab)
    {
        if (tab == currentSortingTabButton) return;
        currentSortingTabButton?.Deselect();
        currentSortingTabButton = tab;
        view.NormalizedPosition = Vector2.One;
        RestartLoading();
    }

    /// <summary>Shows only cards of the selected kind.</summary>
    private void FilterCards()
    {
        culler.Clear();
        foreach (var card in CurrentGalleryButtonsMap.Values)
        {
            card.Object.Active = IsOfChosenKind(card);
            if (card.Object.Active) culler.Add(card);
        }
    }

    private bool IsOfChosenKind(ObjectGalleryButton card) => SortingKey == MAIN_SORTING_KEY || card.SubType == SortingKey;

    /// <summary>A tab with its text, its picture, and the kind of objects that it shows.</summary>
    public sealed class SortingTabData
    {
        [Setup] public string display_name { get; private set; } = "";
        [Setup] public string sorting_key { get; private set; } = MAIN_SORTING_KEY;
        [Setup] public Picture? picture { get; private set; } // for children who can't read
    }
}
