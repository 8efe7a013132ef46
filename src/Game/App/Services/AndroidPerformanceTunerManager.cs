using Engine.Objects;

namespace Game.App.Services;

/// <summary>Hears when a scene comes and when it is ready, so that the makers know where the game is slow. Lasts as long as the game.</summary>
public sealed class AndroidPerformanceTunerManager : Component
{
    private static AndroidPerformanceTunerManager? instance;

    private readonly GamePerformanceManager gamePerformanceManager = new();

    public static AndroidPerformanceTunerManager? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (this.TryOutlastScenes(ref instance)) StartRoutine(gamePerformanceManager.Initialize());
    }

    public void OnSceneLoading() => gamePerformanceManager.MarkAsLoading(true);

    public void OnSceneLoaded() => gamePerformanceManager.MarkAsLoading(false);
}
