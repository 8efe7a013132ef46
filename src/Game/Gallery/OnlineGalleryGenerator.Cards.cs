using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Gallery.Requests;
using Game.GalleryClient;

namespace Game.Gallery;

// Creates the cards, and requests more as the player scrolls.
public sealed partial class OnlineGalleryGenerator
{
    [Setup] private ObjectGalleryButton objectGalleryButtonPrefab = null!;
    [Setup] private APIData apiData = null!;
    [Setup] private ObjectType fetchObjectType = ObjectType.Objects;
    [Setup] private SubObjectType? subObjectType;
    [Setup] private bool isForScene;
    [Setup] private int numRowsToFetch = 3;
    [Setup] private bool deallocateMemoryOnDisable = true; // whether a hidden page keeps only its first cards
    [Setup] private Picture? defaultLoadingTexture; // on cards whose pictures are loading
    [Setup] private GalleryLoaderUI? galleryLoadingUI; // while there are no cards
    [Setup] private GalleryLoaderUI? loadingMoreUi; // below the cards
    [Setup] private SceneObject? nothingFoundText;
    [Setup] private SceneObject? allLoadedText; // after the last card
    [Setup] private Button? networkErrorText; // retries when pressed
    [Setup] private Button? networkErrorCard; // the same, after the last card
    [Setup] private SceneObject? underMaintenanceText;

    private FetchObjectsData fetchObjectsData = null!;
    private ScrollView view = null!;
    private ScrollViewCuller culler = null!;
    private Grid gridLayoutGroup = null!;
    private Routine? cardsRoutine; // creates cards, or waits until more are needed
    private int numberOfItemsToFetchWithAPI = 12;
    private bool isPaused;
    private bool isUpToDate; // whether the cached page is probably up to date, so that no loading sign is shown

    /// <summary>The section that this page shows; empty for scenes.</summary>
    public string sectionType { get; set; } = "";

    internal Picture? LoadingPicture => defaultLoadingTexture;

    protected override void OnEnabled()
    {
        if (!isForScene) InitializeGallery();
    }

    // The routine and its request have ended already.
    protected override void OnDisabled()
    {
        HidePointer();
        if (CurrentGalleryButtonsMap.Count == 0) return;
        view.NormalizedPosition = Vector2.One;
        if (!deallocateMemoryOnDisable) return;
        culler.Clear();
        if (Helpers?.onlineGallerySetupManager is { } setupManager)
            setupManager.DestroyButtons(CurrentGalleryButtonsMap, numberOfItemsToFetchWithAPI);
        else Object.FindAbove<SceneGalleryButtonsManager>()?.DestroyButtons(CurrentGalleryButtonsMap, numberOfItemsToFetchWithAPI);
        uploadedGalleryButtons.RemoveAll(card => !CurrentGalleryButtonsMap.ContainsKey(card.DIYObjectID));
    }

    /// <summary>Selects the kind of objects for sections that show only one kind, such as food or chairs.</summary>
    public void SetProperSubObjectType() => subObjectType = sectionType switch
    {
        "Table" => SubObjectType.Table,
        "StaticBG" => SubObjectType.BG_Objects,
        "Chair" => SubObjectType.Chair,
        "Food" => SubObjectType.Food,
        _ => subObjectType,
    };

    /// <summary>Shows the cards from before, and requests what has changed.</summary>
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
        foreach (var list in lists.Values) list.ResetOffset();
        isUpToDate = !OnlineGalleryUpdateChecker.CheckifShouldForcePull(CurrentList.Name);
        Helpers?.downloadingGalleryItemsCallback(false);
        isPaused = false;
        RestartLoading();
    }

    /// <summary>Pauses the requests, because another page is shown.</summary>
    public void StopFetching()
    {
        isPaused = true;
        if (fetchObjectsData.isFetching) RestartLoading(); // starts the interrupted request again after the pause
    }

    private void ResumeFetching() => isPaused = false;

    private void FindComponents()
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

    private void RestartLoading()
    {
        StopRoutine(cardsRoutine);
        fetchObjectsData.StopFetching();
        cardsRoutine = StartRoutine(InitializeOnEnable());
    }

    private IEnumerator<Wait> InitializeOnEnable()
    {
        ShowLoader();
        yield return Wait.Frame; // the screen's width isn't known before
        if (isForScene) InitializeDownloadedSceneButtons();
        FilterCards();
        if (ShownCards.Any()) ShowSign(null); // it may take long until more are requested
        yield return Wait.Until(NeedsMoreCards);
        FetchObjects();
    }

    /// <summary>Requests the next page, if there is one.</summary>
    private void FetchObjects()
    {
        if (CurrentList.noMoreObjectsRemaining)
        {
            ShowLast(ShownCards.Any() ? allLoadedText : nothingFoundText);
            return;
        }
        ShowLoader();
        numberOfItemsToFetchWithAPI = numRowsToFetch * gridLayoutGroup.ColumnsThatFit;
        fetchObjectsData.FetchDataForGallery(
            isForScene ? apiData.BrowseSceneAPI : apiData.GetImageBySubTypeAPI, fetchObjectType, numberOfItemsToFetchWithAPI,
            apiData.AuthenticationCode, CurrentList.currentOffset, RequestedKind);
    }

    private void CreateGallery(List<GalleryItem> page, bool isCached)
    {
        StopRoutine(cardsRoutine); // it may still create cards from an earlier response
        cardsRoutine = StartRoutine(isCached ? ShowCachedPage(page) : UpdateObjectButtons(page));
    }

    /// <summary>Shows a cached page until the gallery's response replaces it.</summary>
    private IEnumerator<Wait> ShowCachedPage(List<GalleryItem> page)
    {
        var list = CurrentList;
        list.AddCachedPage(page.ConvertAll(static item => item.Id));
        foreach (var item in page)
            if (UpdateButtons(list, item)) yield return Wait.Frame;
        OnButtonsCreated();
        ShowLoader();
        yield return Wait.Until(() => !fetchObjectsData.isFetching);
        ShowNetworkError();
    }

    /// <summary>
    /// Removes cards that are gone, creates one card per frame, and requests more when the player has nearly seen them all.
    /// </summary>
    private IEnumerator<Wait> UpdateObjectButtons(List<GalleryItem> page)
    {
        // Nothing changes behind an open dialog.
        yield return Wait.Until(() => Helpers?.downloadConfirmationOverlay is not IDialog { IsOpen: true });
        var list = CurrentList;
        var ids = page.ConvertAll(static item => item.Id);
        var isLast = list.IsLastPage(ids); // some galleries send fewer at a time than requested
        foreach (var id in list.MergePage(ids, isLast)) Remove(id);
        isUpToDate = false;
        foreach (var item in page)
        {
            list.Advance();
            if (UpdateButtons(list, item)) yield return Wait.Frame;
        }
        if (isLast) list.MarkAsComplete();
        OnButtonsCreated();
        yield return Wait.Until(NeedsMoreCards);
        FetchObjects();
    }

    /// <summary>Updates the item's card, or creates it and returns true.</summary>
    private bool UpdateButtons(CardList list, GalleryItem item)
    {
        if (CurrentGalleryButtonsMap.TryGetValue(item.Id, out var known)) known.Draw(item, isForScene, this);
        if (known is not null || !IsShownHere(item)) return false;
        var card = Add(item);
        if (!IsInFront(card)) card.Object.SiblingIndex = FindIndex(list, item.Id);
        if (ShownCards.Take(2).Count() == 1) ShowLoader(); // after the first card, the small loading sign is enough
        return true;
    }

    /// <summary>Returns the position after the previous item in the gallery's list, or after the scenes that exist here.</summary>
    private int FindIndex(CardList list, string id)
    {
        foreach (var earlier in list.GetPrevious(id))
            if (CurrentGalleryButtonsMap.TryGetValue(earlier, out var card) && !IsInFront(card)) return card.Object.SiblingIndex + 1;
        return CurrentGalleryButtonsMap.Values.Where(IsInFront).Select(static card => card.Object.SiblingIndex + 1).DefaultIfEmpty().Max();
    }

    /// <summary>Removes something that the gallery no longer has, from the cache as well.</summary>
    internal void RemoveMissingItem(string id)
    {
        foreach (var list in lists.Values) Caching.RemoveFromPage(list.Name, id);
        Remove(id);
    }

    /// <summary>Removes a card, unless it shows another player's scene that exists here and can still be played.</summary>
    private void Remove(string id)
    {
        if (!CurrentGalleryButtonsMap.TryGetValue(id, out var card) || (IsInFront(card) && !card.IsUploadedByUser)) return;
        CurrentGalleryButtonsMap.Remove(id);
        uploadedGalleryButtons.Remove(card);
        culler.Remove(card);
        card.Object.Destroy();
    }

    /// <summary>Whether the item belongs on this page. Food has a section of its own.</summary>
    private bool IsShownHere(GalleryItem item) => isForScene || RequestedKind is not null || item.SubType != nameof(SubObjectType.Food);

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

    private bool NeedsMoreCards() => !isPaused && (CurrentList.noMoreObjectsRemaining || IsEndNear());

    /// <summary>Whether less than a window of cards is left below, or the cards don't fill the window.</summary>
    private bool IsEndNear()
    {
        var content = Frame.Of(view.Content).Size.Y;
        var window = Frame.Of(view.Object).Size.Y;
        return content <= window || view.NormalizedPosition.Y * (content - window) < window;
    }

    private void OnNetworkError()
    {
        if (cardsRoutine is not { IsDone: false }) ShowNetworkError(); // otherwise it is shown after the last card
    }

    /// <summary>Shows the error sign, which retries when pressed.</summary>
    private void ShowNetworkError() =>
        ShowLast(ShownCards.Any() && networkErrorCard is not null ? networkErrorCard.Object : networkErrorText?.Object);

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

    private void ShowSign(SceneObject? visibleSign)
    {
        galleryLoadingUI?.StopLoadingUI();
        loadingMoreUi?.StopLoadingUI();
        foreach (var sign in (ReadOnlySpan<SceneObject?>)[nothingFoundText, allLoadedText, networkErrorText?.Object,
            networkErrorCard?.Object, underMaintenanceText])
            sign?.Active = sign == visibleSign;
    }
}
