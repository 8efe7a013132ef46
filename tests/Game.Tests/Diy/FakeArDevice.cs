using System.Numerics;
using Engine.Drawing;
using Game.Diy.AugmentedReality;

namespace Game.Tests.Diy;

/// <summary>A device with or without augmented reality. Tests determine what it detects.</summary>
internal sealed class FakeArDevice(ARState state) : IAugmentedReality
{
    public event Action<ARState>? StateChanged;

    public event Action<TrackedImages>? TrackedImagesChanged;

    public event Action? PlanesChanged;

    public IReadOnlyList<ARPlane> Planes { get; private set; } = [];

    /// <summary>The distance of the floor in front of the camera.</summary>
    public float Distance { get; set; } = 3;

    /// <summary>The names of the pictures that the device looks for.</summary>
    public List<string> Images { get; } = [];

    public ARState State { get; private set; } = state;

    public Task CheckAvailability() => Task.CompletedTask;

    public Task AddImage(string name, Picture picture, float width)
    {
        Images.Add(name);
        return Task.CompletedTask;
    }

    public void Raycast(List<ARHit> hits)
    {
        hits.Clear();
        foreach (var plane in Planes)
            if (plane.Area.Contains(new Vector2(0.5f))) hits.Add(new ARHit(plane.Id, new Vector3(1, -3, 0), Distance));
    }

    public void DetectPlanes(params IReadOnlyList<ARPlane> planes)
    {
        Planes = planes;
        PlanesChanged?.Invoke();
    }

    public void ReportImages(TrackedImages images) => TrackedImagesChanged?.Invoke(images);

    public void ReportState(ARState state) => StateChanged?.Invoke(State = state);
}
