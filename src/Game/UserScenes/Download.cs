using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Content on its way to this device. The player may change their mind.</summary>
public sealed class Download(Load load)
{
    public bool IsCancelled { get; private set; }

    public bool IsDone => IsCancelled || load.IsDone;

    public bool HasFailed => IsCancelled || load.HasFailed;

    /// <summary>How much has arrived, from 0 to 1.</summary>
    public float Progress => load.Progress;

    public void Cancel() => IsCancelled = true;
}
