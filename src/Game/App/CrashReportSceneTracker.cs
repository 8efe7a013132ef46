/*
 * Writes the name of a scene into crash reports, under the key CurrentScene, when that scene
 * becomes active. An instance that finds a living one destroys its own object and returns before
 * it subscribes or is kept across scenes.
 */
using Engine.Objects;
using Game.App.Services;

namespace Game.App;

/// <summary>Lets crash reports name the scene. Lasts as long as the game.</summary>
public sealed class CrashReportSceneTracker : Component
{
    private static CrashReportSceneTracker? instance;

    protected override void OnCreated()
    {
        if (instance.Alive() is not null)
        {
            Object.Destroy();
            return;
        }
        instance = this;
        Object.KeepAcrossScenes();
        Scenes.ActiveChanged += OnSceneChanged;
    }

    protected override void OnDestroyed() => Scenes.ActiveChanged -= OnSceneChanged;

    private static void OnSceneChanged(Scene scene) => OutsideServices.CrashReports.SetKey("CurrentScene", scene.Name);
}
