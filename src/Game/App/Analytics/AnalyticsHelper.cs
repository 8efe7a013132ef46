/*
 * Reports entering and leaving another player's scene, and the first press of the home button.
 * OnStarted reads the gallery flag and logs the entry; a click while the component is enabled logs
 * the exit through the same LogVisit, then empties PlayedScene. The first-press event takes a
 * separate path: the click handler doesn't call OnHomeButtonPressed.
 */
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App.Services;
using Game.App.Storing;

namespace Analytics;

/// <summary>Logs the first press of a place's home button and visits to other players' scenes. Belongs on that button.</summary>
public sealed class AnalyticsHelper : Component
{
    /// <summary>
    /// Static, so later instances skip the entry event once one of them has logged it.
    /// </summary>
    private static bool isLoadedAnalyticTriggered;

    private bool cameFromOnlineGallery;

    protected override void OnStarted()
    {
        cameFromOnlineGallery = Settings.GetFlag(OnlineGalleryConstants.CAME_FROM_ONLINE_GALLERY);
        if (!cameFromOnlineGallery || isLoadedAnalyticTriggered) return;
        // Stays false if the scene's name or id is missing, so a later instance tries again.
        isLoadedAnalyticTriggered = LogVisit(AnalyticsKeys.DIY_ONLINE_SCENE_LOADED);
    }

    protected override void OnEnabled() => Get<Button>()?.OnClick += OnOnlineGallerySceneUnloaded;

    protected override void OnDisabled() => Get<Button>()?.OnClick -= OnOnlineGallerySceneUnloaded;

    [Operation]
    public void OnHomeButtonPressed() => FirstTimeEvents.LogOnce(
        AnalyticsKeys.FIRST_TIME_HOME_BUTTON_PRESSED, StorageKeys.HAS_PRESSED_HOME_BUTTON_BEFORE_STORAGE_KEY,
        new AnalyticsLogger.Parameter(AnalyticsKeys.SCENE_NAME_PARAM, Scenes.Active.Name));

    public void OnOnlineGallerySceneUnloaded()
    {
        if (!cameFromOnlineGallery) return;
        LogVisit(AnalyticsKeys.DIY_ONLINE_SCENE_EXIT);
        // Must follow LogVisit, which reads both values. A second click then finds them empty and
        // logs nothing.
        PlayedScene.Name = PlayedScene.Id = "";
    }

    private static bool LogVisit(string eventName)
    {
        if (PlayedScene.Name is not { Length: > 0 } name || PlayedScene.Id is not { Length: > 0 } id) return false;
        AnalyticsLogger.LogEvent(
            eventName, new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_SCENE_NAME_PARAM, name),
            new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_SCENE_ID_PARAM, id));
        return true;
    }
}
