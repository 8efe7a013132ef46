using Engine.Drawing;
using Game.Diy.AugmentedReality;

namespace Game.Tests.Diy;

/// <summary>A device that may turn out to be able to do augmented reality.</summary>
internal sealed class AbleDevice(ARState state) : IAugmentedReality
{
    public event Action<ARState>? StateChanged;

    public event Action<TrackedImages>? TrackedImagesChanged;

    /// <summary>What it looks for.</summary>
    public List<string> Images { get; } = [];

    public ARState State { get; private set; } = state;

    public Task CheckAvailability() => Task.CompletedTask;

    public Task AddImage(string name, Picture picture, float width)
    {
        Images.Add(name);
        return Task.CompletedTask;
    }

    public void See(TrackedImages images) => TrackedImagesChanged?.Invoke(images);

    public void Answer(ARState state) => StateChanged?.Invoke(State = state);
}
