using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Determines which items fit which snap points, such as hats on heads. Compared by identity, never by name.</summary>
public sealed class SnapChannel : Asset
{
    /// <summary>A description for those who read the content.</summary>
    [Setup] public string channelName { get; private set; } = "";

    /// <summary>Animator trigger set on items that snap to such a point, for example to let washing move in the wind.</summary>
    [Setup] public string arrivalTrigger { get; private set; } = "";
}
