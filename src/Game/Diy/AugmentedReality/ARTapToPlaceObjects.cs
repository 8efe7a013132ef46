/*
 * Casts a ray through the middle of the camera's picture in each frame and moves the indicator to
 * the nearest hit. A touch that begins while there is a hit places the object at that point.
 * Without a hit the indicator is hidden and touches do nothing.
 */
using System.Numerics;
using Engine.Input;
using Engine.Objects;
using Game.App;

namespace Game.Diy.AugmentedReality;

/// <summary>Marks the point on a plane at which the camera is aimed. A touch places an object there, or moves it there.</summary>
public sealed class ARTapToPlaceObjects : Component
{
    [Setup] private SceneObject goToInstantiate = null!;
    [Setup] private SceneObject placementIndicator = null!;

    private readonly List<ARHit> hits = [];
    private SceneObject? spawnedObject;
    private Vector3 placementPose;
    private bool placementPoseIsValid;

    protected override void OnFrame()
    {
        UpdatePlacementPose();
        placementIndicator.Show(placementPoseIsValid);
        if (!placementPoseIsValid) return;
        placementIndicator.Position = placementPose;
        if (Pointer.WentDown) PlaceObject();
    }

    private void UpdatePlacementPose()
    {
        ARAvailabilityInitializer.Service.Raycast(hits);
        placementPoseIsValid = hits.Count > 0;
        if (placementPoseIsValid) placementPose = hits[0].Position;
    }

    private void PlaceObject()
    {
        // Only the first touch makes a copy. Later ones move it, unless it was destroyed, in which
        // case a new copy is made.
        spawnedObject = spawnedObject.Alive() ?? goToInstantiate.Copy();
        spawnedObject.Position = placementPose;
        spawnedObject.Active = true;
    }
}
