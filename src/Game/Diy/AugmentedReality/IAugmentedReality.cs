namespace Game.Diy.AugmentedReality;

/// <summary>What a device can do that finds floors and pictures in its camera's view.</summary>
public interface IAugmentedReality
{
    event Action<ARState>? StateChanged;

    ARState State { get; }

    /// <summary>Finds out whether this device can; ends when that is known.</summary>
    Task CheckAvailability();
}
