using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>What happens at points of one channel, in place of the usual.</summary>
public sealed class SnapChannelInteractionList
{
    [Setup] public SnapChannel? snapChannel { get; private set; }
    [Setup] public InteractionList interactions { get; private set; } = new();

    /// <summary>Runs the last list that is meant for the point's channel, or else the usual one.</summary>
    internal static void Invoke(List<SnapChannelInteractionList> overrides, InteractionList usual, SnapPoint point)
    {
        var own = point.Channel is { } channel ? overrides.FindLast(entry => entry.snapChannel == channel) : null;
        (own?.interactions ?? usual).InvokeAll();
    }
}
