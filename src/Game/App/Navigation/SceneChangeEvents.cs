/*
 * Passes the name of a scene that becomes active to the play time tracker, if there is one, and
 * then logs it as an analytics event.
 */
using Analytics;
using Engine.Objects;
using Game.App.Services;

namespace Game.App.Navigation;

/// <summary>Reports changes of scene to analytics. Persists across scenes.</summary>
public sealed class SceneChangeEvents : Component
{
    private static SceneChangeEvents? instance;

    protected override void OnCreated()
    {
        // Only the component that is kept subscribes, so a second copy doesn't report changes
        // twice.
        if (this.TryKeepAcrossScenes(ref instance)) Scenes.ActiveChanged += OnSceneChanged;
    }

    protected override void OnDestroyed() => Scenes.ActiveChanged -= OnSceneChanged;

    private void OnSceneChanged(Scene scene)
    {
        GamePlayTimeTracker.Instance?.OnSceneChanged(scene.Name);
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.SCENE_CHANGE_EVENT, new AnalyticsLogger.Parameter(AnalyticsKeys.SCENE_NAME_PARAM, scene.Name));
    }
}
