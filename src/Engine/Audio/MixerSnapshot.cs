using Engine.Objects;

namespace Engine.Audio;

/// <summary>Levels for some sound groups. Other groups stay unchanged.</summary>
public sealed class MixerSnapshot : Asset
{
    /// <summary>The level of each group, from 0 for silence to 1 for its normal volume.</summary>
    [Setup] public Dictionary<SoundGroup, float> Levels { get; set; } = [];

    /// <summary>Fades the groups to these levels, or sets them at once if the time is 0.</summary>
    public void Apply(float seconds = 0)
    {
        foreach (var (group, level) in Levels) Mixer.Fade(group, level, seconds);
    }
}
