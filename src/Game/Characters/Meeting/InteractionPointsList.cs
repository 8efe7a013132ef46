using Engine.Objects;

namespace Game.Characters.Meeting;

/// <summary>Knows everything in the scene that people can use.</summary>
public sealed class InteractionPointsList : Component
{
    private static readonly NearbyPoints<InteractionPoint> interactionPoints = new();

    protected override void OnCreated()
    {
        interactionPoints.AddAll();
        InteractionPoint.OnEnabledEvent += interactionPoints.Add;
        InteractionPoint.OnDisabledEvent += interactionPoints.Remove;
    }

    protected override void OnDestroyed()
    {
        InteractionPoint.OnEnabledEvent -= interactionPoints.Add;
        InteractionPoint.OnDisabledEvent -= interactionPoints.Remove;
    }

    /// <summary>The nearest whose own reach she is in.</summary>
    public static InteractionPoint? FindNearbyInteractionPoint(Character character) =>
        interactionPoints.FindNearest(character.Object, static point => point.InteractionPointProximityThresholdSquared);
}
