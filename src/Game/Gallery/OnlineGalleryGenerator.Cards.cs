using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Gallery.Requests;
using Game.UserScenes;

namespace Game.Gallery;

/// <summary>The cards: one routine asks for more of them as the player scrolls.</summary>
public sealed partial class OnlineGalleryGenerator
{
    [Setup] private ObjectGalleryButton objectGalleryButtonPrefab = null!;
    [Setup] private APIData apiData = null!;
    [Setup] private ObjectType fetchObjectType = ObjectType.Objects;
    [Setup] private bool isForScene;
    [Setup] private int numRowsToFetch = 3;
    [Setup] private SceneObject? galleryLoadingUI;
    [Setup] private SceneObject? loadingMoreUi;
    [Setup] private SceneObject? nothingFoundText;
    [Setup] private Button? networkErrorText; // the sign itself tries again
    [Setup] private Button? networkErrorCard; // the same, after the last card
    [Setup] private SceneObject? underMaintenanceText;

    private readonly OrderedDictionary<string, ObjectGalleryButton> cards = []; // by the gallery's ids
    private FetchObjectsData fetchObjectsData = null!;
    private ScrollView? view;
    private ScrollViewCuller? culler;
    private Grid? grid;
    private Routine? filling;
    private bool isAskedAgain;

    /// <summary>The section that it fills; scenes have none.</summary>
    public string sectionType { get; set; } = "";

    public IEnumerable<ObjectGalleryButton> Cards => cards.Values;

    private int PageSize => numRowsToFetch * grid!.ColumnsThatFit;

    private SubObjectType? SubType => sectionType switch
    {
        "Table" => SubObjectType.Table,
        "StaticBG" => SubObjectType.BG_Objects,
        "Chair" => SubObjectType.Chair,
        "Food" => SubObjectType.Food,
        _ => null,
    };

    protected override void OnCreated()
    {
        fetchObjectsData = Get<FetchObjectsData>()!;
        view = Object.FindBelow<ScrollView>();
        culler = view?.Get<ScrollViewCuller>();
        grid = view?.Content.Get<Grid>();
        CreateSortingTabs();
        if (networkErrorText is not null) networkErrorText.OnClick += AskAgain;
        if (networkErrorCard is not null) networkErrorCard.OnClick += AskAgain;
        APIUIHandler.OnObjectDownloadedEvent += RefreshCards;
        DIYSceneDownloader.OnSceneDownloadedEvent += OnSceneDownloaded;
        DIYSceneDownloader.OnSceneDownloadCancelledEvent += ForgetSceneOnItsWay;
    }

    protected override void OnEnabled()
    {
        ShowSign(null);
        if (!OnlineGalleryStateManager.IsOnlineGalleryActive) ShowSign(underMaintenanceText);
        else if (view is not null) filling = StartRoutine(Fill());
    }

    // The routine has ended, and its request with it. Who comes back begins at the top, with whatever is new.
    protected override void OnDisabled()
    {
        lists.Clear();
        Caching.SaveFilesToCache();
        if (view is null || cards.Count == 0) return;
        view.NormalizedPosition = Vector2.One;
        culler?.Clear();
        foreach (var card in cards.Values) card.Object.Destroy();
        cards.Clear();
    }

    private IEnumerator<Wait> Fill()
    {
        ShowSign(ShownCards.Any() ? loadingMoreUi : galleryLoadingUI);
        yield return Wait.Frame; // until it is known how wide the screen is
        if (isForScene) ShowFetchedScenes();
        var list = CurrentList;
        while (!list.IsComplete)
        {
            yield return Wait.Until(IsEndNear);
            ShowSign(ShownCards.Any() ? loadingMoreUi : galleryLoadingUI);
            var size = PageSize;
            try { yield return fetchObjectsData.FetchDataForGallery(FindAddress(size, list.Received), apiData.AuthenticationCode, list.Name, list.Received == 0, isForScene); }
            finally { fetchObjectsData.StopFetching(); }
            if (fetchObjectsData.Page is not { } page)
            {
                ShowTrouble();
                isAskedAgain = false;
                yield return Wait.Until(() => isAskedAgain);
                continue;
            }
            foreach (var item in page)
            {
                list.Received++;
                if (cards.TryGetValue(item.Id, out var known)) known.Draw(item, isForScene, this); // with its newest hearts
                if (known is not null || !Belongs(item)) continue;
                Add(item);
                ShowSign(loadingMoreUi);
                yield return Wait.Frame;
            }
            list.IsComplete = !fetchObjectsData.IsKept && page.Count < size;
            ShowHints();
        }
        ShowSign(ShownCards.Any() ? null : nothingFoundText);
    }

    private string FindAddress(int count, int offset) => isForScene
        ? $"{apiData.BrowseSceneAPI}/{fetchObjectType}/{count}/{offset}"
        : $"{apiData.GetImageBySubTypeAPI}/{fetchObjectType}{(KindToAskFor is { } kind ? $"/{kind}" : "")}/{count}/{offset}";

    /// <summary>Food has a section of its own.</summary>
    private bool Belongs(GalleryItem item) => isForScene || KindToAskFor is not null || item.SubType != nameof(SubObjectType.Food);

    private void Add(GalleryItem item)
    {
        var card = objectGalleryButtonPrefab.Object.Copy(grid!.Object).Get<ObjectGalleryButton>()!;
        card.Draw(item, isForScene, this);
        cards.Add(item.Id, card);
        if (card.IsUploadedByUser) card.Object.SiblingIndex = 0; // one looks first for one's own
        culler?.Add(card);
    }

    /// <summary>Less than a window of cards is left below, also where they don't fill the first one.</summary>
    private bool IsEndNear()
    {
        var (content, window) = (Frame.Of(view!.Content).Size.Y, Frame.Of(view.Object).Size.Y);
        return content <= window || view.NormalizedPosition.Y * (content - window) < window;
    }

    private void AskAgain() => isAskedAgain = true;

    private void RefreshCards()
    {
        foreach (var card in cards.Values) card.SetDownloadStatus();
    }

    private void ShowTrouble()
    {
        if (!ShownCards.Any() || networkErrorCard is null)
        {
            ShowSign(networkErrorText?.Object);
            return;
        }
        networkErrorCard.Object.SiblingIndex = grid!.Object.Children.Count - 1;
        ShowSign(networkErrorCard.Object);
    }

    private void ShowSign(SceneObject? one)
    {
        foreach (var sign in (ReadOnlySpan<SceneObject?>)[galleryLoadingUI, loadingMoreUi, nothingFoundText, networkErrorText?.Object, networkErrorCard?.Object, underMaintenanceText])
            if (sign is not null) sign.Active = sign == one;
    }
}
