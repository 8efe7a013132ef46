using System.Numerics;
using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Characters;

/// <summary>The snap point in a character's hand.</summary>
public sealed class HoldPoint : CharacterSnapPoint
{
    public enum Hand { Left, Right }

    [Setup] public Hand hand { get; private set; }

    public override void Snap(Snappable? snappable)
    {
        base.Snap(snappable);
        if (snappable is not null && Contains(snappable)) character?.HoldObject(snappable, hand, shouldPlayAnimation: true);
    }

    public override void Snap(Snappable? snappable, bool snapAnyway, bool shouldLerp)
    {
        base.Snap(snappable, snapAnyway, shouldLerp);
        if (snappable is not null && Contains(snappable)) Grip(snappable);
    }

    /// <summary>
    /// Moves a held item so that its grip is in the hand. This isn't done by an animation, which would move only the picture and not the
    /// area that responds to touches. Call it again after the item's size has changed.
    /// </summary>
    public static void Grip(Snappable held)
    {
        var height = held.Get<Draggable>()?.GetDragHeight() ?? 0;
        held.SnappableTransform.LocalPosition = new Vector3(0, -held.GripHeight * height, held.SnappableTransform.LocalPosition.Z);
    }

    public override void Unsnap(Snappable? snappable, bool shouldAnimateSnappable, bool isDestroying)
    {
        base.Unsnap(snappable, shouldAnimateSnappable, isDestroying);
        character?.LetGoOfObject(snappable, hand, shouldPlayAnimation: true);
    }
}
