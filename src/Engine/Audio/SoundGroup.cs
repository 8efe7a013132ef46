using Engine.Objects;

namespace Engine.Audio;

/// <summary>
/// Sounds whose volume is changed together. A sound belongs to the group that its name begins with;
/// loops and music have groups of their own.
/// </summary>
public sealed class SoundGroup : Asset
{
    private float targetLevel = 1;
    private float speed;

    /// <summary>The volume relative to other groups.</summary>
    [Setup] public float Volume { get; set; } = 1;

    /// <summary>The group that contains this one, or null.</summary>
    [Setup] public SoundGroup? Within { get; set; }

    /// <summary>
    /// How much the speed varies each time, so that repeated sounds don't seem mechanical:
    /// 0.03 means up to three per cent faster or slower.
    /// </summary>
    [Setup] public float Variation { get; set; }

    /// <summary>How many seconds its sounds take to fade out when they are stopped.</summary>
    [Setup] public float FadeOut { get; set; }

    /// <summary>The level set by the last <see cref="MixerSnapshot"/>; 1 is the normal volume.</summary>
    public float Level { get; private set; } = 1;

    /// <summary>The resulting volume, including that of the containing groups.</summary>
    internal float Loudness => Volume * Level * (Within?.Loudness ?? 1);

    /// <summary>Changes the level evenly over a time in seconds.</summary>
    internal void Fade(float to, float seconds)
    {
        targetLevel = to;
        if (seconds > 0) speed = Math.Abs(targetLevel - Level) / seconds;
        else Level = targetLevel;
    }

    /// <summary>Continues a fade, and returns whether it is still going on.</summary>
    internal bool Advance(float seconds)
    {
        Level = Moves.Towards(Level, targetLevel, speed * seconds);
        return Level != targetLevel;
    }
}
