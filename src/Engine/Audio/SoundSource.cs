using Engine.Objects;

namespace Engine.Audio;

/// <summary>Something that can be heard: plays one sound at a time, once or again and again.</summary>
public sealed class SoundSource : Component
{
    private const float GoldenShare = 0.618034f; // steps of this size are spread evenly and never seem to repeat

    private static int playCount;

    private Voice? voice;
    private float variation = 1;

    /// <summary>What <see cref="Play()"/> plays.</summary>
    [Setup] public Sound? Sound { get; set; }

    /// <summary>Begins again at its end, without a seam.</summary>
    [Setup] public bool Loop { get; set; }

    /// <summary>Plays whenever it is switched on.</summary>
    [Setup] public bool PlaysAtStart { get; set; }

    /// <summary>From 0, silent, to 1, as loud as its group allows.</summary>
    [Setup] public float Volume { get; set; } = 1;

    /// <summary>Speed: 2 is an octave higher and half as long.</summary>
    [Setup] public float Pitch { get; set; } = 1;

    /// <summary>Something is to be heard, or would be if the machine had a loudspeaker. Changes between frames only.</summary>
    public bool IsPlaying => voice is { IsOver: false };

    /// <summary>Plays from the beginning; what it played before ends.</summary>
    [Operation]
    public void Play()
    {
        Stop();
        if (Sound is null || !IsActiveAndEnabled) return;
        var spread = Sound.Group?.Variation ?? 0;
        variation = 1 + spread * (2 * (++playCount * GoldenShare % 1) - 1);
        voice = new Voice(Sound, Loop || Sound.IsLoop);
        Tune();
        Voices.Add(voice);
        Mixer.Add(this);
    }

    /// <summary>Plays another sound from now on.</summary>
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

    /// <summary>Passes on how it should sound now; answers whether it still does.</summary>
    internal bool Tune()
    {
        if (voice is null || voice.IsOver) return false;
        voice.Volume = Volume * (Sound?.Group?.Loudness ?? 1);
        voice.Speed = Pitch * variation;
        return true;
    }
}
