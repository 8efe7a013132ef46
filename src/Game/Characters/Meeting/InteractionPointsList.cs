using Engine.Objects;

namespace Game.Characters.Meeting;

/// <summary>Finds the objects in the scene that characters can use.</summary>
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

    /// <summary>Returns the nearest object within whose threshold the character is, null if there is none.</summary>
    public static InteractionPoint? FindNearbyInteractionPoint(Character character) =>
        interactionPoints.FindNearest(character.Object, static point => point.InteractionPointProximityThresholdSquared);
}
