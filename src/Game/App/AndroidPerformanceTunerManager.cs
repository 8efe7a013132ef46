using Engine;
using Engine.Objects;

namespace Game.App;

/// <summary>Tells the makers how long scenes take to load. On a desktop it only writes a line into the log.</summary>
public sealed class AndroidPerformanceTunerManager : Component
{
    private static AndroidPerformanceTunerManager? instance;

    public static AndroidPerformanceTunerManager? Instance => instance.Alive();

    protected override void OnCreated() => instance = this;

    public void OnSceneLoading() => Log.Info("Loading a scene");

    public void OnSceneLoaded() => Log.Info($"{Scenes.Active} is ready");
}
