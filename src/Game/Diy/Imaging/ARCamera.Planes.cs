using Engine.Objects;
using Game.Diy.AugmentedReality;

namespace Game.Diy.Imaging;

// On a device that finds floors they are drawn on what the camera sees, until it is clear where something can stand.
public sealed partial class ARCamera
{
    [Setup] private ARFeatheredPlaneMeshVisualizer? planePrefab; // lies on the live picture, asleep

    private readonly Dictionary<int, ARFeatheredPlaneMeshVisualizer> planes = [];

    /// <summary>The device finds floors.</summary>
    public bool isARSupported { get; private set; }

    /// <summary>From the next change of the planes on.</summary>
    public bool planesVisible { get; set; } = true;

    [Operation]
    public void SetARSupported(bool value) => isARSupported = value;

    private void WatchPlanes()
    {
        if (!isARSupported) return;
        ARAvailabilityInitializer.Service.PlanesChanged += PlaneManager_planesChanged;
        PlaneManager_planesChanged();
    }

    private void ForgetPlanes()
    {
        ARAvailabilityInitializer.Service.PlanesChanged -= PlaneManager_planesChanged;
        foreach (var plane in planes.Values) plane.Alive()?.Object.Destroy();
        planes.Clear();
    }

    private void PlaneManager_planesChanged()
    {
        if (planePrefab is null) return;
        var seen = ARAvailabilityInitializer.Service.Planes;
        foreach (var gone in planes.Keys.Except(seen.Select(static plane => plane.Id)).ToArray())
        {
            planes.Remove(gone, out var its);
            its!.Object.Destroy();
        }
        foreach (var plane in seen)
        {
            if (!planes.TryGetValue(plane.Id, out var shown)) planes[plane.Id] = shown = AddPlane(planePrefab);
            shown.UpdateBoundary(plane);
            if (planesVisible) shown.EnableMeshRendering();
            else shown.DisableRendering();
        }
    }

    private static ARFeatheredPlaneMeshVisualizer AddPlane(ARFeatheredPlaneMeshVisualizer prefab)
    {
        var made = prefab.Object.Copy(prefab.Object.Parent);
        made.Active = true;
        return made.Get<ARFeatheredPlaneMeshVisualizer>()!;
    }
}
