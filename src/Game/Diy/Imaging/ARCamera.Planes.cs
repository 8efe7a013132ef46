using Engine.Objects;
using Game.Diy.AugmentedReality;

namespace Game.Diy.Imaging;

// Draws detected planes over the camera's picture until the outline lies on one.
public sealed partial class ARCamera
{
    [Setup] private ARFeatheredPlaneMeshVisualizer? planePrefab; // the inactive template

    private readonly Dictionary<int, ARFeatheredPlaneMeshVisualizer> planes = [];

    /// <summary>Whether the device detects planes.</summary>
    public bool isARSupported { get; private set; }

    /// <summary>Whether planes are drawn. A new value takes effect at the next change of the planes.</summary>
    public bool planesVisible { get; set; } = true;

    [Operation]
    public void SetARSupported(bool value) => isARSupported = value;

    private void StartShowingPlanes()
    {
        if (!isARSupported) return;
        ARAvailabilityInitializer.Service.PlanesChanged += PlaneManager_planesChanged;
        PlaneManager_planesChanged();
    }

    private void RemovePlanes()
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
