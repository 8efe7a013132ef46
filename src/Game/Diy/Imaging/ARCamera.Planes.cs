/*
 * Keeps one visualizer for each plane that the AR service detects, stored by the plane's id.
 * Starting the camera subscribes to the service's changes, and each change compares the stored ids
 * with the detected ones, then removes, adds and updates visualizers. Stopping or destroying the
 * camera unsubscribes and destroys them.
 */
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
        // Planes found before the subscription would otherwise stay undrawn until the next change.
        PlaneManager_planesChanged();
    }

    private void RemovePlanes()
    {
        // EnableCamera passes through here first, by way of Pause, so a restart doesn't subscribe
        // twice.
        ARAvailabilityInitializer.Service.PlanesChanged -= PlaneManager_planesChanged;
        foreach (var plane in planes.Values) plane.Alive()?.Object.Destroy();
        planes.Clear();
    }

    private void PlaneManager_planesChanged()
    {
        if (planePrefab is null) return;
        var detectedPlanes = ARAvailabilityInitializer.Service.Planes;
        // With planes 1 and 2 stored and 2 and 3 detected, 1 is destroyed, 2 is updated and 3 gets
        // a copy. ToArray completes the comparison before the loop removes entries from the same
        // dictionary.
        foreach (var lostId in planes.Keys.Except(detectedPlanes.Select(static plane => plane.Id)).ToArray())
        {
            planes.Remove(lostId, out var lostPlane);
            lostPlane!.Object.Destroy();
        }
        foreach (var plane in detectedPlanes)
        {
            if (!planes.TryGetValue(plane.Id, out var visualizer)) planes[plane.Id] = visualizer = AddPlane(planePrefab);
            visualizer.UpdateBoundary(plane);
            if (planesVisible) visualizer.EnableMeshRendering();
            else visualizer.DisableRendering();
        }
    }

    private static ARFeatheredPlaneMeshVisualizer AddPlane(ARFeatheredPlaneMeshVisualizer prefab)
    {
        var copy = prefab.Object.Copy(prefab.Object.Parent);
        copy.Active = true;
        return copy.Get<ARFeatheredPlaneMeshVisualizer>()!;
    }
}
