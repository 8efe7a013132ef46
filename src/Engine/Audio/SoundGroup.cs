using Engine.Objects;

namespace Engine.Audio;

/// <summary>
/// Sounds that are made louder and softer together. A sound belongs to the group that its name begins with;
/// loops and music, which go on for long, have groups of their own.
/// </summary>
public sealed class SoundGroup : Asset
{
    private float goal = 1;
    private float speed;

    /// <summary>How loud its sounds are beside those of other groups.</summary>
    [Setup] public float Volume { get; set; } = 1;

    /// <summary>The group that this one is a part of, if any.</summary>
    [Setup] public SoundGroup? Within { get; set; }

    /// <summary>How much the speed differs from one time to the next, so that taps don't sound like a machine: 0.03 is three per cent either way.</summary>
    [Setup] public float Variation { get; set; }

    /// <summary>What the mixer makes of it now: 1 leaves it as loud as it is meant to be.</summary>
    public float Level { get; private set; } = 1;

    /// <summary>How loud it is with everything that it is a part of.</summary>
    internal float Loudness => Volume * Level * (Within?.Loudness ?? 1);

    /// <summary>Brings the level to a goal, evenly over a time.</summary>
    internal void Fade(float to, float seconds)
    {
        goal = to;
        if (seconds > 0) speed = Math.Abs(goal - Level) / seconds;
        else Level = goal;
    }

    /// <summary>Answers whether there is still a way to go.</summary>
    internal bool Advance(float seconds)
    {
        Level = Moves.Towards(Level, goal, speed * seconds);
        return Level != goal;
    }
}
