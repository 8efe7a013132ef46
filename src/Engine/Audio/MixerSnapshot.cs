using Engine.Objects;

namespace Engine.Audio;

/// <summary>A state of the mixer: how loud some groups are. Groups that it doesn't name stay as they are.</summary>
public sealed class MixerSnapshot : Asset
{
    [Setup] public Dictionary<SoundGroup, float> Volumes { get; set; } = [];

    /// <summary>Brings the groups to these volumes, evenly over a time; 0 seconds is at once.</summary>
    public void MoveTo(float seconds = 0) { }
}
