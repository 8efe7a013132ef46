/*
 * Takes a press on a place from its MapButton to the loaded scene. OnCreated hands OnSceneSelected
 * to the places below this object; from there a scene on the device goes straight to
 * OnDownloadConfirmed, and another one first passes through a dialog. The downloader then calls
 * OnSceneDownloaded, which loads the scene, or OnNavigationFailed, which also handles failed
 * loads. Input is off between the confirmation and either callback, so both must turn it on again.
 */
using Analytics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Services;
using Game.App.Touch;
using Game.Characters;
using Game.Guided;
using Game.UserScenes;

namespace Game.Map;

/// <summary>Opens the places on the map: offers the download if necessary, then loads the scene.</summary>
public sealed class MapButtonController : Component
{
    private const string Source = "Map";

    [Setup] private ConfirmOverlay downloadConfirmationOverlay = null!;
    [Setup] private ConfirmOverlay comingNextOverlay = null!;
    [Setup] private SkinsDB? mapButtonSkinsDb;
    [Setup] private SceneObject? playButton;
    [Setup] private List<Button> extraButtons = [];

    private List<MapButton> mapButtons = [];
    /// <summary>
    /// The downloader's callback takes no scene, so OnDownloadConfirmed stores it here before
    /// starting. OnSceneDownloaded relies on that and doesn't check for null.
    /// </summary>
    private RemoteSceneData? currentlySelectedSceneData;
    private SceneNavigator sceneNavigator = null!;

    protected override void OnCreated()
    {
        sceneNavigator = Get<SceneNavigator>()!;
        sceneNavigator.OnNavigationFailedEvent += OnNavigationFailed;
        mapButtonSkinsDb?.Initialize();
        // Includes inactive objects, so that places which are hidden at this moment are
        // initialized too.
        mapButtons = Object.AllBelow<MapButton>(inactiveToo: true);
        var dialog = downloadConfirmationOverlay.Get<SceneDownloadConfirmationOverlay>();
        foreach (var button in mapButtons) button.Initialize(OnSceneSelected, dialog, SetNewNotificationOnMainButton);
    }

    protected override void OnDestroyed() => sceneNavigator.OnNavigationFailedEvent -= OnNavigationFailed;

    [Operation]
    public void ShowMap() => Get<Trellum.UI.Overlay>()?.Show();

    /// <summary>Opens the map on the page that was open last.</summary>
    [Operation]
    public void ShowMapLastState()
    {
        ShowMap();
        Object.FindBelow<HandleScrollableMap>()?.GoToLastAnchor();
    }

    /// <summary>Enables or disables all places.</summary>
    [Operation]
    public void ToggleMapButtons(bool areEnabled)
    {
        // Sets Enabled, whereas a place locks itself through Interactable. Enabling the map again
        // therefore doesn't open a place that is coming soon.
        foreach (var button in mapButtons) button.ToggleMapButtons(areEnabled);
        foreach (var button in extraButtons) button.Enabled = areEnabled;
    }

    private void OnSceneSelected(RemoteSceneData scene, MapButton mapButton)
    {
        // No dialog and no press event in this case. MapButton has already made the pressed button
        // not interactable, and it stays so unless the visit fails.
        if (RemoteScenesList.IsOnDevice(scene) || mapButton.IsConfirmed)
        {
            OnDownloadConfirmed(scene);
            return;
        }
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.MAP_BUTTON_PRESS_EVENT,
            new(AnalyticsKeys.MAP_BUTTON_NAME_PARAM, scene.Name), new(AnalyticsKeys.MAP_BUTTON_SOURCE, Source));
        if (mapButton.isComingNext)
        {
            // There is no callback because nothing can be confirmed, but dismissing the dialog
            // still releases the pressed button.
            ShowDialog(comingNextOverlay, "Coming Next", scene, null);
            comingNextOverlay.ForceDisableButton(); // the place can't be visited yet
        }
        else
        {
            ShowDialog(downloadConfirmationOverlay, "Download Scene", scene, () => OnDownloadConfirmed(scene));
            AnalyticsLogger.LogEvent(
                AnalyticsKeys.SCENE_DOWNLOAD_CONFIRMATION_OVERLAY_OPENED,
                new AnalyticsLogger.Parameter(AnalyticsKeys.SCENE_NAME_PARAM, scene.sceneName));
        }
    }

    private void ShowDialog(ConfirmOverlay dialog, string title, RemoteSceneData scene, Action? onConfirmed)
    {
        dialog.Show(
            callback: onConfirmed, message: scene.Name, title: title, imageType: ConfirmOverlay.ImageType.Rectangle,
            onDismissCallback: OnDownloadConfirmationOverlayDismissed);
        dialog.Get<SceneDownloadConfirmationOverlay>()?.Show(scene);
    }

    private void OnDownloadConfirmationOverlayDismissed()
    {
        AnalyticsLogger.LogEvent(AnalyticsKeys.SCENE_DOWNLOAD_CONFIRMATION_OVERLAY_CLOSED);
        // All places are told, but only the one with isBeingOpened set makes its button
        // interactable again. Places may have been destroyed by now, hence Alive.
        foreach (var button in mapButtons) button.Alive()?.OnConfirmationOverlayDismissedEvent();
    }

    private void OnDownloadConfirmed(RemoteSceneData scene)
    {
        InputHandler.Instance?.EnableInputs = false;
        currentlySelectedSceneData = scene;
        // An empty catalog path means that no download interface is shown. A failed download
        // shares its handler with a failed load, since both have to give the map back to the
        // player.
        AddressableDownloader.DownloadAddressableAsset(
            scene.label, OnSceneDownloaded, scene.CatalogPath, showUI: scene.CatalogPath != "", onError: OnNavigationFailed);
    }

    private void OnSceneDownloaded()
    {
        var scene = currentlySelectedSceneData!;
        // Checked before the scene list is told about the download below. A scene that was on the
        // device already isn't logged as downloaded.
        if (!RemoteScenesList.IsOnDevice(scene))
        {
            AnalyticsLogger.LogEvent(
                AnalyticsKeys.MAP_SCENE_DOWNLOADED_EVENT, new AnalyticsLogger.Parameter(AnalyticsKeys.MAP_BUTTON_NAME_PARAM, scene.Name));
        }
        InputHandler.Instance?.EnableInputs = true;
        // Places that are part of the game open even without the scene list.
        if (RemoteScenesInitializer.remoteScenesData is { } places)
            places.OnSceneDownloaded(scene.sceneName, () => NavigateToScene(scene.sceneName));
        else NavigateToScene(scene.sceneName);
    }

    private void NavigateToScene(string sceneName) => sceneNavigator.LoadScene(sceneName);

    /// <summary>Enables the map again because the place can't be loaded.</summary>
    private void OnNavigationFailed()
    {
        // Needed after a failed download, which leaves input off. After a failed load it is
        // already on, and setting it again changes nothing.
        InputHandler.Instance?.EnableInputs = true;
        foreach (var button in mapButtons) button.Alive()?.OnConfirmationOverlayDismissedEvent();
    }

    private void SetNewNotificationOnMainButton()
    {
        // MapButton calls this through ifNewScene when its place is new or updated and hasn't been
        // noticed.
        playButton.ShowDot(true);
        if (playButton?.Get<Button>() is { } button) button.OnClick += DisableNewNotificationOnMainButton;
    }

    private void DisableNewNotificationOnMainButton()
    {
        playButton.ShowDot(false);
        // The handler removes itself, so later presses do nothing until another new place adds it
        // again.
        if (playButton?.Get<Button>() is { } button) button.OnClick -= DisableNewNotificationOnMainButton;
    }
}
