using Engine.Objects;

namespace Engine.Audio;

/// <summary>A state of the mixer: how loud some groups are. Groups that it doesn't name stay as they are.</summary>
public sealed class MixerSnapshot : Asset
{
    /// <summary>A level for each group: 0 silences it, 1 leaves it as loud as it is meant to be.</summary>
    [Setup] public Dictionary<SoundGroup, float> Levels { get; set; } = [];

    /// <summary>Brings the groups to these levels, evenly over a time; 0 seconds is at once.</summary>
    public void MoveTo(float seconds = 0)
    {
        foreach (var (group, level) in Levels) Mixer.Fade(group, level, seconds);
    }
}
