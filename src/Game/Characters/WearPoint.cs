using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.Characters;

/// <summary>A snap point for something that a character wears, for example on its head.</summary>
public sealed class WearPoint : CharacterSnapPoint
{
    [Setup] private string wearableName = "";

    /// <summary>The animator trigger that is set when the character puts something on here.</summary>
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
