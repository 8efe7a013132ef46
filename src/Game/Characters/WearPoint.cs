using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.Characters;

/// <summary>Where a person wears something: her head, her nose.</summary>
public sealed class WearPoint : CharacterSnapPoint
{
    [Setup] private string wearableName = "";

    /// <summary>What she does when it is put on her.</summary>
    public string WearTrigger => field ??= $"OnWear{wearableName}";

    public string GetName() => wearableName;

    public override void Snap(Snappable? snappable)
    {
        base.Snap(snappable);
        if (snappable is not null && Contains(snappable)) character?.Wear(snappable, this);
    }

    public override void Unsnap(Snappable? snappable, bool shouldAnimateSnappable, bool isDestroying)
    {
        base.Unsnap(snappable, shouldAnimateSnappable, isDestroying);
        character?.TakeOffWearable(snappable);
    }
}
