using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.Gallery.Requests;
using Game.GalleryClient;
using Game.Picker;
using Game.Picker.People;
using Game.UserScenes;

namespace Game.Gallery;

/// <summary>
/// A page of the gallery, with objects or scenes by other players that can be downloaded. It requests more as the player scrolls.
/// </summary>
public sealed partial class OnlineGalleryGenerator : Component
{
    private const string MAIN_SORTING_KEY = "All";

    [Setup] private ObjectGalleryButton objectGalleryButtonPrefab = null!;
    [Setup] private APIData apiData = null!;
    [Setup] private ObjectType fetchObjectType = ObjectType.Objects;
    [Setup] private SubObjectType? subObjectType;
    [Setup] private bool isForScene;
    [Setup] private int numRowsToFetch = 3;
    [Setup] private bool deallocateMemoryOnDisable = true; // whether a hidden page keeps only its first cards
    [Setup] private Picture? defaultLoadingTexture; // on cards whose pictures are loading
    [Setup] private List<SortingTabData> sotringDataList = []; // the tabs, each of which shows one kind of objects
    [Setup] private SortingTabButton? tabSortingButton;
    [Setup] private SceneObject? sortingButtonsParent;
    [Setup] private SceneObject? onlineGalleryTutorial; // a hand that shows how to download something
    [Setup] private GalleryLoaderUI? galleryLoadingUI; // while there are no cards
    [Setup] private GalleryLoaderUI? loadingMoreUi; // below the cards
    [Setup] private SceneObject? nothingFoundText;
    [Setup] private SceneObject? allLoadedText; // after the last card
    [Setup] private Button? networkErrorText; // retries when pressed
    [Setup] private Button? networkErrorCard; // the same, after the last card
    [Setup] private SceneObject? underMaintenanceText;

    private readonly Dictionary<string, CardList> lists = []; // by their names; each has its own offset
    private readonly HashSet<string> detectedDownloadedScenes = []; // by the gallery's ids
    private GalleryCards cards = null!;
    private GalleryHints hints = null!;
    private FetchObjectsData fetchObjectsData = null!;
    private SortingTabButton? currentSortingTabButton;
    private Routine? cardsRoutine; // creates cards, or waits until more are needed
    private int numberOfItemsToFetchWithAPI = 12;
    private bool isPaused;
    private bool isUpToDate; // whether the cached page is probably up to date, so that no loading sign is shown
    private Button? mainCloseButton;
    private Action? onCloseButtonPressed;

    /// <summary>The section that this page shows; empty for scenes.</summary>
    public string sectionType { get; set; } = "";

    /// <summary>The components that download items and show the progress.</summary>
    public GalleryPageServices? Services { get; private set; }

    /// <summary>The number of downloaded scenes by other players.</summary>
    public int NumberOfDownloadedScenes => detectedDownloadedScenes.Count;

    internal Picture? LoadingPicture => defaultLoadingTexture;

    private DIYSceneCoordinator? dIYSceneCoordinator => Object.FindAbove<DIYSceneCoordinator>();

    private string? RequestedKind => cards.Kind ?? subObjectType?.ToString();

    private string ListName => RequestedKind ?? $"{fetchObjectType}";

    private CardList CurrentList => lists.TryGetValue(ListName, out var list) ? list : lists[ListName] = new CardList(ListName);

    protected override void OnCreated()
    {
        cards = new GalleryCards(this, isForScene, objectGalleryButtonPrefab, Object.FindBelow<ScrollView>()!);
        hints = new GalleryHints(this, cards, onlineGalleryTutorial);
        fetchObjectsData = Get<FetchObjectsData>()!;
        fetchObjectsData.onGalleryInfoFetchedEvent += CreateGallery;
        fetchObjectsData.onNetworkErrorEvent += OnNetworkError;
        networkErrorText?.OnClick += FetchObjects;
        networkErrorCard?.OnClick += FetchObjects;
        CreateSortingTabs();
        APIUIHandler.OnObjectDownloadedEvent += cards.Refresh;
        OnlineGallerySetupManager.OnTabSwitchedEvent += StopFetching;
        OnlineGallerySceneNavigator.OnUnloadEvent += ResumeFetching;
        if (isForScene) ObjectGalleryButton.OnSceneGalleryButtonDeletedEvent += DeleteScene;
    }

    protected override void OnDestroyed()
    {
        APIUIHandler.OnObjectDownloadedEvent -= cards.Refresh;
        OnlineGallerySetupManager.OnTabSwitchedEvent -= StopFetching;
        OnlineGallerySceneNavigator.OnUnloadEvent -= ResumeFetching;
        ObjectGalleryButton.OnSceneGalleryButtonDeletedEvent -= DeleteScene;
        hints.UnsubscribeFromLikeTutorial();
        UnsubscribeFromCloseButton();
    }

    protected override void OnEnabled()
    {
        if (!isForScene) InitializeGallery();
    }

    // The routine and its request have ended already.
    protected override void OnDisabled()
    {
        hints.HidePointer();
        if (cards.IsEmpty) return;
        cards.ScrollToTop();
        if (deallocateMemoryOnDisable) cards.KeepFirst(numberOfItemsToFetchWithAPI);
    }

    public void SetUpParameters(GalleryPageServices services) => Services = services;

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
        Services?.downloadingGalleryItemsCallback(false);
        isPaused = false;
        RestartLoading();
    }

    /// <summary>Pauses the requests, because another page is shown.</summary>
    public void StopFetching()
    {
        isPaused = true;
        if (fetchObjectsData.isFetching) RestartLoading(); // starts the interrupted request again after the pause
    }

    /// <summary>Makes a button return to the map.</summary>
    /// <param name="button">Closes the gallery.</param>
    /// <param name="callback">Called when the gallery was closed.</param>
    public void OnOpenedFromMap(Button button, Action callback)
    {
        UnsubscribeFromCloseButton();
        mainCloseButton = button;
        onCloseButtonPressed = callback;
        button.OnClick += OnCloseButtonPressed;
    }

    /// <summary>Shows how to like a scene as soon as one can be liked, unless the player knows it already.</summary>
    [Operation]
    public void ShowLikeTutorialOnce() => hints.RequestLikeTutorial();

    /// <summary>Moves all scenes that exist here to the front.</summary>
    [Operation]
    public void UpdateSceneButtons() => cards.MoveDownloadedToFront();

    // ---- called by the cards

    /// <summary>Adds the card of a scene that the player has uploaded.</summary>
    public void AddUploadGalleryButton(ObjectGalleryButton card) => cards.AddUploaded(card);

    /// <summary>Counts a downloaded scene by another player.</summary>
    public void IncrementDownloadedScenesCount(string sceneId) => detectedDownloadedScenes.Add(sceneId);

    public void ShowDisplayImagesNotFoundErrorMessage() => Services?.displayImagesErrorMessage.Show(true);

    public void HideDisplayImagesNotFoundErrorMessage() => Services?.displayImagesErrorMessage.Show(false);

    internal void BubbleUpUploadedScenes() => cards.MoveUploadedToFront();

    internal void HideHints() => hints.Hide();

    internal void DownloadDiyObject(string id, string name)
    {
        ObjectPicker.isDownlodedObject = true;
        Services?.saveDownloadedObjects?.StartDownload(id, name);
    }

    internal void DownloadDiyScene(string id, string name) => Services?.sceneDownloader?.Initialize(id, name);

    /// <summary>Closes the gallery, and shows the object or character in the catalogue.</summary>
    internal void ReturnToGame(string name)
    {
        Services?.onlineGallerySetupManager?.Close();
        if (fetchObjectType != ObjectType.Character) ObjectPicker.ObjectInstance?.Get<ObjectPickerRedesigned>()?.ShowOwnItem(name);
        else if (ObjectPicker.CharacterInstance is { } characters && characters.GetSilhouette(name) is { } character)
        {
            characters.ShowCharacter(character);
            (character as CharacterSpawnerButton)?.PlayReturnAnimation();
        }
    }

    internal void OnSceneSelect(string name) => dIYSceneCoordinator?.OnSelectScene(name);

    internal void ConfirmDeletion(string sceneName, Picture? picture, Action onConfirmed) =>
        dIYSceneCoordinator?.ConfirmDeletion(sceneName, picture, onConfirmed);

    /// <summary>Removes something that the gallery no longer has, from the cache as well.</summary>
    internal void RemoveMissingItem(string id)
    {
        foreach (var list in lists.Values) Caching.RemoveFromPage(list.Name, id);
        cards.Remove(id);
    }

    private void DeleteScene(string sceneName) => dIYSceneCoordinator?.DeleteOnlineScene(sceneName);

    private void OnCloseButtonPressed()
    {
        var callback = onCloseButtonPressed;
        UnsubscribeFromCloseButton();
        callback.Raise();
    }

    private void UnsubscribeFromCloseButton()
    {
        mainCloseButton?.OnClick -= OnCloseButtonPressed;
        mainCloseButton = null;
        onCloseButtonPressed = null;
    }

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

    /// <summary>Shows only the existing cards of one kind, and requests more of them as the player scrolls.</summary>
    private void Sort(string key, SortingTabButton? tab)
    {
        if (tab == currentSortingTabButton) return;
        currentSortingTabButton?.Deselect();
        currentSortingTabButton = tab;
        cards.Kind = key == MAIN_SORTING_KEY ? null : key;
        cards.ScrollToTop();
        RestartLoading();
    }

    private void ResumeFetching() => isPaused = false;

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
        if (isForScene) cards.InitializeDownloadedSceneButtons();
        cards.Filter();
        if (cards.ShownCount > 0) ShowSign(null); // it may take long until more are requested
        yield return Wait.Until(NeedsMoreCards);
        FetchObjects();
    }

    /// <summary>Requests the next page, if there is one.</summary>
    private void FetchObjects()
    {
        if (CurrentList.noMoreObjectsRemaining)
        {
            ShowLast(cards.ShownCount > 0 ? allLoadedText : nothingFoundText);
            return;
        }
        ShowLoader();
        numberOfItemsToFetchWithAPI = numRowsToFetch * cards.ColumnsThatFit;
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
        yield return Wait.Until(() => Services?.downloadConfirmationOverlay is not IDialog { IsOpen: true });
        var list = CurrentList;
        var ids = page.ConvertAll(static item => item.Id);
        var isLast = list.IsLastPage(ids); // some galleries send fewer at a time than requested
        foreach (var id in list.MergePage(ids, isLast)) cards.Remove(id);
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
        if (cards.Update(item) || !IsShownHere(item)) return false;
        cards.Add(item, list);
        if (cards.ShownCount == 1) ShowLoader(); // after the first card, the small loading sign is enough
        return true;
    }

    /// <summary>Whether the item belongs on this page. Food has a section of its own.</summary>
    private bool IsShownHere(GalleryItem item) => isForScene || RequestedKind is not null || item.SubType != nameof(SubObjectType.Food);

    private void OnButtonsCreated()
    {
        cards.MoveUploadedToFront();
        Services?.downloadingGalleryItemsCallback(true);
        hints.ShowNext();
        ShowSign(null);
    }

    private bool NeedsMoreCards() => !isPaused && (CurrentList.noMoreObjectsRemaining || cards.IsEndNear);

    private void OnNetworkError()
    {
        if (cardsRoutine is not { IsDone: false }) ShowNetworkError(); // otherwise it is shown after the last card
    }

    /// <summary>Shows the error sign, which retries when pressed.</summary>
    private void ShowNetworkError() =>
        ShowLast(cards.ShownCount > 0 && networkErrorCard is not null ? networkErrorCard.Object : networkErrorText?.Object);

    private void ShowLast(SceneObject? sign)
    {
        cards.MoveBehindLast(sign);
        ShowSign(sign);
    }

    private void ShowLoader()
    {
        ShowSign(null);
        if (!isUpToDate) (cards.ShownCount > 0 ? loadingMoreUi : galleryLoadingUI)?.StartLoadingUI();
    }

    private void ShowSign(SceneObject? visibleSign)
    {
        galleryLoadingUI?.StopLoadingUI();
        loadingMoreUi?.StopLoadingUI();
        foreach (var sign in (ReadOnlySpan<SceneObject?>)[nothingFoundText, allLoadedText, networkErrorText?.Object,
            networkErrorCard?.Object, underMaintenanceText])
            sign?.Active = sign == visibleSign;
    }

    /// <summary>A tab with its text, its picture, and the kind of objects that it shows.</summary>
    public sealed class SortingTabData
    {
        [Setup] public string display_name { get; private set; } = "";
        [Setup] public string sorting_key { get; private set; } = MAIN_SORTING_KEY;
        [Setup] public Picture? picture { get; private set; } // for children who can't read
    }
}
