using Engine.Objects;

namespace Engine.Audio;

/// <summary>
/// Sounds that are made louder and softer together. A sound belongs to the group that its name begins with;
/// loops and music, which go on for long, have groups of their own.
/// </summary>
public sealed class SoundGroup : Asset
{
    [Setup] public float Volume { get; set; } = 1;

    /// <summary>The group that this one is a part of, if any.</summary>
    [Setup] public SoundGroup? Within { get; set; }

    /// <summary>How much the speed differs from one time to the next, so that taps don't sound like a machine: 0.03 is three per cent either way.</summary>
    [Setup] public float Variation { get; set; }
}
