using Game.Diy.AugmentedReality;

namespace Game.Tests.Diy;

/// <summary>A device that may turn out to be able to do augmented reality.</summary>
internal sealed class AbleDevice(ARState state) : IAugmentedReality
{
    public event Action<ARState>? StateChanged;

    public ARState State { get; private set; } = state;

    public Task CheckAvailability() => Task.CompletedTask;

    public void Answer(ARState state) => StateChanged?.Invoke(State = state);
}
