using Engine.Objects;

namespace Game.App.Services;

/// <summary>Tells the performance service when a scene starts to load and when it is ready. Persists across scenes.</summary>
public sealed class AndroidPerformanceTunerManager : Component
{
    private static AndroidPerformanceTunerManager? instance;

    private readonly GamePerformanceManager gamePerformanceManager = new();

    public static AndroidPerformanceTunerManager? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (this.TryKeepAcrossScenes(ref instance)) StartRoutine(gamePerformanceManager.Initialize());
    }

    public void OnSceneLoading() => gamePerformanceManager.MarkAsLoading(true);

    public void OnSceneLoaded() => gamePerformanceManager.MarkAsLoading(false);
}
