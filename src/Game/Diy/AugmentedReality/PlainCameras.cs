using Engine.Drawing;

namespace Game.Diy.AugmentedReality;

/// <summary>A desktop: its cameras show pictures, and nothing knows what is in them.</summary>
public sealed class PlainCameras : IAugmentedReality
{
    public event Action<ARState>? StateChanged { add { } remove { } }

    public event Action<TrackedImages>? TrackedImagesChanged { add { } remove { } }

    public event Action? PlanesChanged { add { } remove { } }

    public ARState State => ARState.Unsupported;

    public IReadOnlyList<ARPlane> Planes => [];

    public void Raycast(List<ARHit> hits) => hits.Clear();

    public Task CheckAvailability() => Task.CompletedTask;

    public Task AddImage(string name, Picture picture, float width) => Task.CompletedTask;
}
