using Engine;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Reports the game's frame rate and the current scene to the performance service.</summary>
public sealed class GamePerformanceManager
{
    /// <summary>Starts the service after the first frame, which would be delayed otherwise.</summary>
    public IEnumerator<Wait> Initialize()
    {
        yield return Wait.EndOfFrame;
        var status = ExternalServices.Tuner.Start();
        Log.Info($"GamePerformanceManager: the tuner was started, with the status {status}");
        ExternalServices.Tuner.TelemetryUploaded += static request => Log.Info($"Telemetry uploaded with request name: {request}");
    }

    public void MarkAsLoading(bool isLoading)
    {
        Log.Info($"Marking game as loading: {isLoading}");
        ExternalServices.Tuner.Annotate(Scenes.Active.Index + 1);
    }
}
