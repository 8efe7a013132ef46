using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>One kind of fit: cups on shelves, hats on heads. Compared by identity, never by name.</summary>
public sealed class SnapChannel : Asset
{
    /// <summary>For people who read the content.</summary>
    [Setup] public string channelName { get; private set; } = "";

    /// <summary>Tells a thing that has come to such a place how to behave there: washing hangs in the wind, a carrot stands upright.</summary>
    [Setup] public string arrivalTrigger { get; private set; } = "";
}
