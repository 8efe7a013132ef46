using Engine.Objects;

namespace Game.UserScenes;

/// <summary>A download that the player can cancel.</summary>
public sealed class Download
{
    private readonly CancellationTokenSource cancellation = new();
    private readonly Load load;

    public Download(Func<CancellationToken, Load> start) => load = start(cancellation.Token);

    public bool IsCancelled => cancellation.IsCancellationRequested;

    public bool IsDone => IsCancelled || load.IsDone;

    public bool HasFailed => IsCancelled || load.HasFailed;

    /// <summary>The share that has been downloaded, from 0 to 1.</summary>
    public float Progress => load.Progress;

    public void Cancel() => cancellation.Cancel();
}
