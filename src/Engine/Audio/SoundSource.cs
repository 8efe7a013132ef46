using Engine.Objects;

namespace Engine.Audio;

/// <summary>Something that can be heard: plays one sound at a time, once or again and again.</summary>
public sealed class SoundSource : Component
{
    [Setup] private float volume = 1;
    [Setup] private float pitch = 1;

    /// <summary>What <see cref="Play"/> plays.</summary>
    [Setup] public Sound? Sound { get; set; }

    /// <summary>Begins again at its end, without a seam.</summary>
    [Setup] public bool Loop { get; set; }

    /// <summary>Plays as soon as it is there.</summary>
    [Setup] public bool PlaysAtStart { get; set; }

    /// <summary>From 0, silent, to 1, as loud as its group allows.</summary>
    public float Volume { get => volume; set => volume = value; }

    /// <summary>Speed: 2 is an octave higher and half as long.</summary>
    public float Pitch { get => pitch; set => pitch = value; }

    /// <summary>Something is to be heard, or would be if the machine had a loudspeaker.</summary>
    public bool IsPlaying => false;

    /// <summary>Plays from the beginning; what it played before ends.</summary>
    [Operation] public void Play() { }

    [Operation] public void Stop() { }
}
