using Engine.Objects;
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

    public override void Unsnap(Snappable? snappable, bool shouldAnimateSnappable, bool isDestroying)
    {
        base.Unsnap(snappable, shouldAnimateSnappable, isDestroying);
        character?.LetGoOfObject(snappable, hand, shouldPlayAnimation: true);
    }
}
