using Engine.Objects;

namespace Engine.Audio;

/// <summary>Plays one sound at a time, once or in a loop.</summary>
public sealed class SoundSource : Component
{
    private const float GoldenRatio = 0.618034f; // its multiples modulo 1 are spread evenly and don't seem to repeat

    private static int playCount;

    private Voice? voice;
    private float variation = 1;

    /// <summary>The sound that <see cref="Play()"/> plays.</summary>
    [Setup] public Sound? Sound { get; set; }

    /// <summary>Whether to repeat the sound without a gap.</summary>
    [Setup] public bool Loop { get; set; }

    /// <summary>Whether to play whenever the component is enabled.</summary>
    [Setup] public bool PlaysAtStart { get; set; }

    /// <summary>The volume from 0 to 1, relative to that of the sound's group.</summary>
    [Setup] public float Volume { get; set; } = 1;

    /// <summary>The speed: 2 is an octave higher and half as long.</summary>
    [Setup] public float Pitch { get; set; } = 1;

    /// <summary>Whether a sound is playing, also on a machine without a sound device.</summary>
    public bool IsPlaying => voice is { IsOver: false };

    /// <summary>Plays the sound from the beginning and stops the previous one.</summary>
    [Operation]
    public void Play()
    {
        Stop();
        if (Sound is null || !IsActiveAndEnabled) return;
        var maxVariation = Sound.Group?.Variation ?? 0;
        variation = 1 + maxVariation * (2 * (++playCount * GoldenRatio % 1) - 1);
        voice = new Voice(Sound, Loop || Sound.IsLoop) { FadeOut = Sound.Group?.FadeOut ?? 0 };
        UpdateVoice();
        Voices.Add(voice);
        Mixer.Add(this);
    }

    /// <summary>Sets and plays another sound.</summary>
    public void Play(Sound sound)
    {
        Sound = sound;
        Play();
    }

    [Operation]
    public void Stop()
    {
        if (voice is null) return;
        voice.IsStopping = true;
        voice = null;
    }

    protected override void OnEnabled()
    {
        if (PlaysAtStart) Play();
    }

    protected override void OnDisabled() => Stop();

    /// <summary>Updates the volume and speed of the playing sound, and returns whether there is one.</summary>
    internal bool UpdateVoice()
    {
        if (voice is null || voice.IsOver) return false;
        voice.Volume = Volume * (Sound?.Group?.Loudness ?? 1);
        voice.Speed = Pitch * variation;
        return true;
    }
}
