using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Gallery.Requests;
using Game.Post;

namespace Game.Gallery;

// The cards: one routine asks for more of them as the player scrolls.
public sealed partial class OnlineGalleryGenerator
{
    [Setup] private ObjectGalleryButton objectGalleryButtonPrefab = null!;
    [Setup] private APIData apiData = null!;
    [Setup] private ObjectType fetchObjectType = ObjectType.Objects;
    [Setup] private SubObjectType? subObjectType;
    [Setup] private bool isForScene;
    [Setup] private int numRowsToFetch = 3;
    [Setup] private bool deallocateMemoryOnDisable = true; // a page that isn't seen keeps only the cards that one sees first
    [Setup] private Picture? defaultLoadingTexture; // on cards whose pictures are on their way
    [Setup] private GalleryLoaderUI? galleryLoadingUI; // as long as there are no cards
    [Setup] private GalleryLoaderUI? loadingMoreUi; // below the cards
    [Setup] private SceneObject? nothingFoundText;
    [Setup] private SceneObject? allLoadedText; // after the last card
    [Setup] private Button? networkErrorText; // the sign itself tries again
    [Setup] private Button? networkErrorCard; // the same, after the last card
    [Setup] private SceneObject? underMaintenanceText;

    private FetchObjectsData fetchObjectsData = null!;
    private ScrollView view = null!;
    private ScrollViewCuller culler = null!;
    private Grid gridLayoutGroup = null!;
    private Routine? filling; // makes cards, or waits until more are wanted
    private int numberOfItemsToFetchWithAPI = 12;
    private bool isPaused;
    private bool isUpToDate; // what was kept, as far as anybody knows: nobody has to see that the gallery is asked

    /// <summary>The section that it fills; scenes have none.</summary>
    public string sectionType { get; set; } = "";

    internal Picture? LoadingPicture => defaultLoadingTexture;

    protected override void OnEnabled()
    {
        if (!isForScene) InitializeGallery();
    }

    // The routine has ended, and its request with it.
    protected override void OnDisabled()
    {
        HidePointer();
        if (CurrentGalleryButtonsMap.Count == 0) return;
        view.NormalizedPosition = Vector2.One;
        if (!deallocateMemoryOnDisable) return;
        culler.Clear();
        if (Helpers?.onlineGallerySetupManager is { } host) host.DestroyButtons(CurrentGalleryButtonsMap, numberOfItemsToFetchWithAPI);
        else Object.FindAbove<SceneGalleryButtonsManager>()?.DestroyButtons(CurrentGalleryButtonsMap, numberOfItemsToFetchWithAPI);
        uploadedGalleryButtons.RemoveAll(card => !CurrentGalleryButtonsMap.ContainsKey(card.DIYObjectID));
    }

    /// <summary>Food, tables and chairs are kinds of their own. Toys of every kind lie in one section.</summary>
    public void SetProperSubObjectType() => subObjectType = sectionType switch
    {
        "Table" => SubObjectType.Table,
        "StaticBG" => SubObjectType.BG_Objects,
        "Chair" => SubObjectType.Chair,
        "Food" => SubObjectType.Food,
        _ => subObjectType,
    };

    /// <summary>Shows what was there before, and asks what has changed.</summary>
    [Operation]
    public void InitializeGallery()
    {
        ShowSign(null);
        if (!OnlineGalleryStateManager.IsOnlineGalleryActive)
        {
            ShowSign(underMaintenanceText);
            return;
        }
        SetProperSubObjectType();
        foreach (var list in lists.Values) list.BeginAgain();
        isUpToDate = !OnlineGalleryUpdateChecker.CheckifShouldForcePull(CurrentList.Name);
        Helpers?.downloadingGalleryItemsCallback(false);
        isPaused = false;
        Begin();
    }

    /// <summary>Another page has come to the front, and the line is for that one.</summary>
    public void StopFetching()
    {
        isPaused = true;
        if (fetchObjectsData.isFetching) Begin(); // where it was interrupted, as soon as its turn comes
    }

    private void GoOnFetching() => isPaused = false;

    private void FindParts()
    {
        fetchObjectsData = Get<FetchObjectsData>()!;
        fetchObjectsData.onGalleryInfoFetchedEvent += CreateGallery;
        fetchObjectsData.onNetworkErrorEvent += OnNetworkError;
        view = Object.FindBelow<ScrollView>()!;
        culler = view.Get<ScrollViewCuller>()!;
        gridLayoutGroup = view.Content.Get<Grid>()!;
        networkErrorText?.OnClick += FetchObjects;
        networkErrorCard?.OnClick += FetchObjects;
    }

    private void Begin()
    {
        StopRoutine(filling);
        fetchObjectsData.StopFetching();
        filling = StartRoutine(InitializeOnEnable());
    }

    private IEnumerator<Wait> InitializeOnEnable()
    {
        ShowLoader();
        yield return Wait.Frame; // until it is known how wide the screen is
        if (isForScene) InitializeDownloadedSceneButtons();
        FilterCards();
        if (ShownCards.Any()) ShowSign(null); // the player may look at them for long before more are asked for
        yield return Wait.Until(IsWanted);
        FetchObjects();
    }

    /// <summary>Asks for the next page, if there is one.</summary>
    private void FetchObjects()
    {
        if (CurrentList.noMoreObjectsRemaining)
        {
            ShowLast(ShownCards.Any() ? allLoadedText : nothingFoundText);
            return;
        }
        ShowLoader();
        numberOfItemsToFetchWithAPI = numRowsToFetch * gridLayoutGroup.ColumnsThatFit;
        fetchObjectsData.FetchDataForGallery(isForScene ? apiData.BrowseSceneAPI : apiData.GetImageBySubTypeAPI, fetchObjectType, numberOfItemsToFetchWithAPI, apiData.AuthenticationCode, CurrentList.currentOffset, KindToAskFor);
    }

    private void CreateGallery(List<GalleryItem> page, bool isKept)
    {
        StopRoutine(filling); // it may still make cards of an earlier look
        filling = StartRoutine(isKept ? ShowKeptPage(page) : UpdateObjectButtons(page));
    }

    /// <summary>Meanwhile the gallery is asked, and its answer ends this.</summary>
    private IEnumerator<Wait> ShowKeptPage(List<GalleryItem> page)
    {
        var list = CurrentList;
        list.Recall(page.ConvertAll(static item => item.Id));
        foreach (var item in page)
            if (UpdateButtons(list, item)) yield return Wait.Frame;
        OnButtonsCreated();
        ShowLoader();
        yield return Wait.Until(() => !fetchObjectsData.isFetching);
        ShowNetworkError();
    }

    /// <summary>Takes away what is gone, makes one card a frame, and asks for more when the player has nearly seen them all.</summary>
    private IEnumerator<Wait> UpdateObjectButtons(List<GalleryItem> page)
    {
        yield return Wait.Until(() => Helpers?.downloadConfirmationOverlay is not IDialog { IsOpen: true }); // what the player looks at stays as it is
        var (list, ids) = (CurrentList, page.ConvertAll(static item => item.Id));
        var isLast = list.IsOver(ids); // some galleries hand out fewer at a time than they are asked for
        foreach (var id in list.Learn(ids, isLast)) Remove(id);
        isUpToDate = false;
        foreach (var item in page)
        {
            list.Advance();
            if (UpdateButtons(list, item)) yield return Wait.Frame;
        }
        if (isLast) list.End();
        OnButtonsCreated();
        yield return Wait.Until(IsWanted);
        FetchObjects();
    }

    /// <summary>Makes a card for what has none yet, and answers whether it did. The others show what has changed.</summary>
    private bool UpdateButtons(CardList list, GalleryItem item)
    {
        if (CurrentGalleryButtonsMap.TryGetValue(item.Id, out var known)) known.Draw(item, isForScene, this);
        if (known is not null || !Belongs(item)) return false;
        var card = Add(item);
        if (!IsInFront(card)) card.Object.SiblingIndex = FindPlace(list, item.Id);
        if (ShownCards.Take(2).Count() == 1) ShowLoader(); // the first card, so the small one does
        return true;
    }

    /// <summary>Behind the one that the gallery told before it; the first one behind those that are here.</summary>
    private int FindPlace(CardList list, string id)
    {
        foreach (var earlier in list.Before(id))
            if (CurrentGalleryButtonsMap.TryGetValue(earlier, out var card) && !IsInFront(card)) return card.Object.SiblingIndex + 1;
        return CurrentGalleryButtonsMap.Values.Where(IsInFront).Select(static card => card.Object.SiblingIndex + 1).DefaultIfEmpty().Max();
    }

    /// <summary>Somebody has thrown it out of the gallery since that was asked.</summary>
    internal void Forget(string id)
    {
        foreach (var list in lists.Values) Caching.ForgetOnPage(list.Name, id);
        Remove(id);
    }

    /// <summary>The gallery doesn't have it any more. Scenes of others that are here can still be played in.</summary>
    private void Remove(string id)
    {
        if (!CurrentGalleryButtonsMap.TryGetValue(id, out var card) || (IsInFront(card) && !card.IsUploadedByUser)) return;
        CurrentGalleryButtonsMap.Remove(id);
        uploadedGalleryButtons.Remove(card);
        culler.Remove(card);
        card.Object.Destroy();
    }

    /// <summary>Food has a section of its own.</summary>
    private bool Belongs(GalleryItem item) => isForScene || KindToAskFor is not null || item.SubType != nameof(SubObjectType.Food);

    private ObjectGalleryButton Add(GalleryItem item)
    {
        var card = objectGalleryButtonPrefab.Object.Copy(gridLayoutGroup.Object).Get<ObjectGalleryButton>()!;
        CurrentGalleryButtonsMap.Add(item.Id, card);
        card.Draw(item, isForScene, this);
        culler.Add(card);
        return card;
    }

    private void OnButtonsCreated()
    {
        BubbleUpUploadedScenes();
        Helpers?.downloadingGalleryItemsCallback(true);
        ShowHints();
        ShowSign(null);
    }

    private bool IsWanted() => !isPaused && (CurrentList.noMoreObjectsRemaining || IsEndNear());

    /// <summary>Less than a window of cards is left below, also where they don't fill the first one.</summary>
    private bool IsEndNear()
    {
        var (content, window) = (Frame.Of(view.Content).Size.Y, Frame.Of(view.Object).Size.Y);
        return content <= window || view.NormalizedPosition.Y * (content - window) < window;
    }

    private void OnNetworkError()
    {
        if (filling is not { IsDone: false }) ShowNetworkError(); // else it is shown after the last card
    }

    /// <summary>The sign asks again when it is pressed.</summary>
    private void ShowNetworkError() => ShowLast(ShownCards.Any() && networkErrorCard is not null ? networkErrorCard.Object : networkErrorText?.Object);

    private void ShowLast(SceneObject? sign)
    {
        if (sign?.Parent == gridLayoutGroup.Object) sign.SiblingIndex = gridLayoutGroup.Object.Children.Count - 1;
        ShowSign(sign);
    }

    private void ShowLoader()
    {
        ShowSign(null);
        if (!isUpToDate) (ShownCards.Any() ? loadingMoreUi : galleryLoadingUI)?.StartLoadingUI();
    }

    private void ShowSign(SceneObject? one)
    {
        galleryLoadingUI?.StopLoadingUI();
        loadingMoreUi?.StopLoadingUI();
        foreach (var sign in (ReadOnlySpan<SceneObject?>)[nothingFoundText, allLoadedText, networkErrorText?.Object, networkErrorCard?.Object, underMaintenanceText])
            sign?.Active = sign == one;
    }
}
