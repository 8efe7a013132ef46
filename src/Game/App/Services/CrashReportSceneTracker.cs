using Engine.Objects;

namespace Game.App.Services;

/// <summary>Adds the name of the current scene to crash reports. Persists across scenes.</summary>
public sealed class CrashReportSceneTracker : Component
{
    private static CrashReportSceneTracker? instance;

    protected override void OnCreated()
    {
        if (this.TryKeepAcrossScenes(ref instance)) Scenes.ActiveChanged += OnSceneChanged;
    }

    protected override void OnDestroyed() => Scenes.ActiveChanged -= OnSceneChanged;

    private void OnSceneChanged(Scene scene) => ExternalServices.CrashReports.SetKey("CurrentScene", scene.Name);
}
