/*
 * Looks up its result again whenever something snaps to the snap point or leaves it, while this
 * component is enabled.
 */
using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.Behaviours.Reactions;

/// <summary>True while a certain item is on a certain snap point.</summary>
public sealed class SnapCondition : Condition
{
    [Setup] private SnapPoint snapPoint = null!;
    [Setup] private Snappable snappable = null!;

    protected override void OnEnabled()
    {
        snapPoint.OnSnappedEvent += ConditionChanged;
        snapPoint.OnUnsnappedEvent += ConditionChanged;
    }

    protected override void OnDisabled()
    {
        snapPoint.OnSnappedEvent -= ConditionChanged;
        snapPoint.OnUnsnappedEvent -= ConditionChanged;
    }

    public override void ConditionChanged()
    {
        // Set before the base call, so that whatever this call sets off reads the new result.
        Result = snapPoint.Contains(snappable);
        base.ConditionChanged();
    }
}
