/*
 * Builds a menu of places once the shared list in RemoteScenesInitializer has loaded, and opens
 * the place the player picks. OnCreated draws at once if the list is ready; otherwise loading dots
 * are shown until OnLoadedEvent arrives. OnEnabled requests the list again if it failed or wasn't
 * loaded yet. A press on a copied ThemeMenuButton comes back through OnSceneSelected, then passes
 * through the asset download and the scene list's own callback before NavigateToScene loads the
 * place.
 */
using Analytics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Services;
using Game.GalleryClient;
using Game.Guided;
using Game.UserScenes;

namespace Game.Map;

/// <summary>Shows a menu of all cities or all festivals, and opens the chosen one.</summary>
public sealed class ThemeButtonsCreator : Component
{
    [Setup] private ThemeMenuButton buttonTemplate = null!;
    [Setup] private SceneObject parent = null!;
    [Setup] private GalleryLoaderUI loadingDots = null!;
    [Setup] private SceneObject errorText = null!;
    [Setup] private ConfirmOverlay downloadConfirmationOverlay = null!;
    [Setup] private ConfirmOverlay comingNextOverlay = null!;
    [Setup] private RemoteSceneType sceneType;
    [Setup] private SceneObject? mainButton;

    private readonly List<ThemeMenuButton> allSceneButtons = [];
    private RemoteSceneData? currentlySelectedSceneData;
    private SceneNavigator sceneNavigator = null!;
    /// <summary>
    /// True from the first ResetButtons of a drag until OnDragEnded, so repeated scroll calls don't
    /// restart the animations.
    /// </summary>
    private bool buttonsReset;

    /// <summary>
    /// Festivals have the button somewhere below the object, other menus on the object itself. Both
    /// highlight methods go through here, so they add and remove the handler on the same button.
    /// </summary>
    private Button? MainButton => sceneType == RemoteSceneType.Festival ? mainButton?.FindBelow<Button>() : mainButton?.Get<Button>();

    protected override void OnCreated()
    {
        sceneNavigator = Get<SceneNavigator>()!;
        if (RemoteScenesInitializer.state == RemoteScenesInitializer.State.Initialized) OnRemoteScenesDataDownloaded();
        else WaitForPlaces();
    }

    protected override void OnEnabled()
    {
        // A list that is loading or ready is left alone; this makes reopening the menu a retry
        // after an error.
        if (RemoteScenesInitializer.state is not (RemoteScenesInitializer.State.Error or RemoteScenesInitializer.State.Uninitialized))
            return;
        // Subscribes before the download starts, so that a result that arrives immediately isn't
        // missed.
        WaitForPlaces();
        RemoteScenesInitializer.Instance?.Download();
    }

    /// <summary>
    /// The event is static and outlives this component, so a handler left behind would draw into a
    /// destroyed menu.
    /// </summary>
    protected override void OnDestroyed() => RemoteScenesInitializer.OnLoadedEvent -= OnRemoteScenesDataDownloaded;

    [Operation]
    public void ShowHighlightOnMainButton()
    {
        mainButton.ShowDot(true);
        // The handler removes itself on the first click, which also hides the dot.
        MainButton?.OnClick += DisableHighlightOnMainButton;
    }

    [Operation]
    public void DisableHighlightOnMainButton()
    {
        mainButton.ShowDot(false);
        MainButton?.OnClick -= DisableHighlightOnMainButton;
    }

    /// <summary>Called when scrolling starts. Makes all buttons look released.</summary>
    [Operation]
    public void ResetButtons()
    {
        if (buttonsReset) return;
        foreach (var button in allSceneButtons) button.ResetButtonAnimations();
        buttonsReset = true;
    }

    [Operation]
    public void OnDragEnded()
    {
        buttonsReset = false;
        foreach (var button in allSceneButtons) button.ReturnToNormal();
    }

    private void WaitForPlaces()
    {
        errorText.Active = false;
        loadingDots.StartLoadingUI();
        // OnCreated and OnEnabled can both get here before the list arrives. Removing first keeps
        // a single subscription; two would add each place to the menu twice.
        RemoteScenesInitializer.OnLoadedEvent -= OnRemoteScenesDataDownloaded;
        RemoteScenesInitializer.OnLoadedEvent += OnRemoteScenesDataDownloaded;
    }

    private void OnRemoteScenesDataDownloaded()
    {
        // One result is enough. After an error, the next OnEnabled subscribes again through
        // WaitForPlaces.
        RemoteScenesInitializer.OnLoadedEvent -= OnRemoteScenesDataDownloaded;
        loadingDots.StopLoadingUI();
        if (RemoteScenesInitializer.state == RemoteScenesInitializer.State.Error
            || RemoteScenesInitializer.remoteScenesData is not { } places)
        {
            errorText.Active = true;
            return;
        }
        if (sceneType == RemoteSceneType.City)
            DrawMenu(places, places.FreeCityScenes, places.AvailableCityScenes, places.ComingSoonCityScenes, places.ComingNextCityScenes);
        if (sceneType == RemoteSceneType.Festival)
        {
            DrawMenu(
                places, places.FreeFestivalScenes, places.AvailableFestivalScenes,
                places.ComingSoonFestivalScenes, places.ComingNextFestivalScenes);
        }
    }

    /// <summary>
    /// Only free and available places get OnSceneSelected. The two announced groups pass no
    /// callback, which Draw takes as "can't be visited".
    /// </summary>
    private void DrawMenu(
        RemoteScenesList places, IEnumerable<RemoteSceneData> free, IEnumerable<RemoteSceneData> available,
        IEnumerable<RemoteSceneData> comingSoon, IEnumerable<RemoteSceneData> comingNext)
    {
        foreach (var scene in free)
            AddButton().Draw(scene, places, sceneType, OnSceneSelected, dialog: downloadConfirmationOverlay, isFree: true);
        foreach (var scene in available) AddButton().Draw(scene, places, sceneType, OnSceneSelected, dialog: downloadConfirmationOverlay);
        foreach (var scene in comingSoon) AddButton().Draw(scene, places, sceneType, isComingSoon: true);
        foreach (var scene in comingNext) AddButton().Draw(scene, places, sceneType, isComingNext: true, dialog: comingNextOverlay);
    }

    private ThemeMenuButton AddButton()
    {
        var button = buttonTemplate.Object.Copy(parent).Get<ThemeMenuButton>()!;
        // Activated explicitly, so the template itself can stay hidden.
        button.Object.Active = true;
        allSceneButtons.Add(button);
        return button;
    }

    private void OnSceneSelected(RemoteSceneData scene)
    {
        // Kept in a field because the callback of the download takes no argument.
        currentlySelectedSceneData = scene;
        AddressableDownloader.DownloadAddressableAsset(scene.label, OnSceneDownloaded, scene.CatalogPath);
    }

    private void OnSceneDownloaded()
    {
        // Not null here, since OnSceneSelected sets it before starting the download. The local
        // copy ties the navigation to this place even if the field changes before the scene list
        // calls back.
        var scene = currentlySelectedSceneData!;
        RemoteScenesInitializer.remoteScenesData?.OnSceneDownloaded(scene.sceneName, () => NavigateToScene(scene));
    }

    private void NavigateToScene(RemoteSceneData scene)
    {
        if (!RemoteScenesList.IsOnDevice(scene))
        {
            AnalyticsLogger.LogEvent(
                AnalyticsKeys.MAP_SCENE_DOWNLOADED_EVENT, new AnalyticsLogger.Parameter(AnalyticsKeys.MAP_BUTTON_NAME_PARAM, scene.Name));
        }
        if (!Object.IsActive) return; // the player has closed the menu meanwhile
        // Set only after the check above, so a closed menu leaves the current save name untouched.
        SceneNameSetter.SetSaveName(new PlaceName(scene.sceneName));
        sceneNavigator.LoadScene(scene.sceneName);
    }
}
