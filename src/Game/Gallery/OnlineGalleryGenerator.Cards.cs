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
    private ScrollView? view;
    private ScrollViewCuller? culler;
    private Grid? grid;
    private int received; // how much the gallery has told
    private bool isComplete;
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
        view = Object.FindBelow<ScrollView>();
        culler = view?.Get<ScrollViewCuller>();
        grid = view?.Content.Get<Grid>();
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
        else if (view is not null) StartRoutine(Fill());
    }

    // The routine has ended, and its request with it. Who comes back begins at the top, with whatever is new.
    protected override void OnDisabled()
    {
        (received, isComplete) = (0, false);
        if (view is null || cards.Count == 0) return;
        view.NormalizedPosition = Vector2.One;
        culler?.Clear();
        foreach (var card in cards.Values) card.Object.Destroy();
        cards.Clear();
    }

    private IEnumerator<Wait> Fill()
    {
        ShowSign(galleryLoadingUI);
        yield return Wait.Frame; // until it is known how wide the screen is
        if (isForScene) foreach (var scene in Caching.GetDownloadedScenesData()) Add(GalleryItem.FromScene(scene));
        while (!isComplete)
        {
            yield return Wait.Until(IsEndNear);
            ShowSign(cards.Count > 0 ? loadingMoreUi : galleryLoadingUI);
            var request = new WebRequest(Address, apiData.AuthenticationCode);
            Load<List<GalleryItem>?> page;
            try
            {
                yield return request.Reply;
                page = Loads.Start(() => GalleryItem.ReadPage(request.Reply.Result!, isForScene)); // pages of photos weigh megabytes
                yield return page;
            }
            finally { request.Abort(); }
            if (page.Result is not { } items)
            {
                ShowTrouble();
                isAskedAgain = false;
                yield return Wait.Until(() => isAskedAgain);
                continue;
            }
            isComplete = items.Count < PageSize;
            received += items.Count;
            foreach (var item in items)
            {
                if (cards.TryGetValue(item.Id, out var known)) known.Draw(item, isForScene, Offer); // with its newest hearts
                if (known is not null || !Belongs(item)) continue;
                Add(item);
                ShowSign(loadingMoreUi);
                yield return Wait.Frame;
            }
        }
        ShowSign(cards.Count > 0 ? null : nothingFoundText);
    }

    private string Address => isForScene
        ? $"{apiData.BrowseSceneAPI}/{fetchObjectType}/{PageSize}/{received}"
        : $"{apiData.GetImageBySubTypeAPI}/{fetchObjectType}{(SubType is { } kind ? $"/{kind}" : "")}/{PageSize}/{received}";

    /// <summary>Food has a section of its own.</summary>
    private bool Belongs(GalleryItem item) => isForScene || SubType is not null || item.SubType != nameof(SubObjectType.Food);

    private void Add(GalleryItem item)
    {
        var card = objectGalleryButtonPrefab.Object.Copy(grid!.Object).Get<ObjectGalleryButton>()!;
        card.Draw(item, isForScene, Offer);
        cards.Add(item.Id, card);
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
        if (cards.Count == 0 || networkErrorCard is null)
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
