using Engine.Objects;

namespace Game.App.Services;

/// <summary>Lets crash reports name the scene. Lasts as long as the game.</summary>
public sealed class CrashReportSceneTracker : Component
{
    private static CrashReportSceneTracker? instance;

    protected override void OnCreated()
    {
        if (this.TryOutlastScenes(ref instance)) Scenes.ActiveChanged += OnSceneChanged;
    }

    protected override void OnDestroyed() => Scenes.ActiveChanged -= OnSceneChanged;

    private void OnSceneChanged(Scene scene) => OutsideServices.CrashReports.SetKey("CurrentScene", scene.Name);
}
