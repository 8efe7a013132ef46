using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Interactions for snap points of one channel, instead of the usual ones.</summary>
public sealed class SnapChannelInteractionList
{
    [Setup] public SnapChannel? snapChannel { get; private set; }
    [Setup] public InteractionList interactions { get; private set; } = new();

    /// <summary>Runs the last entry for the point's channel, or the usual interactions if there is none.</summary>
    internal static void Invoke(List<SnapChannelInteractionList> overrides, InteractionList fallback, SnapPoint point)
    {
        var match = point.Channel is { } channel ? overrides.FindLast(entry => entry.snapChannel == channel) : null;
        (match?.interactions ?? fallback).InvokeAll();
    }
}
