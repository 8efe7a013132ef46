using Engine;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Reports to the makers how smoothly the game runs, and in which scene.</summary>
public sealed class GamePerformanceManager
{
    /// <summary>Starts the reports once the first frame is over, so that they don't slow it down.</summary>
    public IEnumerator<Wait> Initialize()
    {
        yield return Wait.EndOfFrame;
        Log.Info($"GamePerformanceManager: the tuner has started: {OutsideServices.Tuner.Start()}");
        OutsideServices.Tuner.TelemetryUploaded += static request => Log.Info($"Telemetry uploaded with request name: {request}");
    }

    public void MarkAsLoading(bool isLoading)
    {
        Log.Info($"Marking game as loading: {isLoading}");
        OutsideServices.Tuner.Annotate(Scenes.Active.Index + 1);
    }
}
