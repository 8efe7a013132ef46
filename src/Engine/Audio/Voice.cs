using System.Runtime.InteropServices;
using Engine.Objects;

namespace Engine.Audio;

/// <summary>A sound that is being played. The game controls it, and the audio thread mixes it.</summary>
internal sealed class Voice(Sound sound, bool isLoop)
{
    private const double MaxSilentStart = 0.1; // seconds for which a sound may be silent at first, because it is faded in

    private readonly Sound sound = sound;
    private readonly long startFrame = Time.Frame;
    private readonly float duration = sound.Duration; // read here, since the audio thread must not wait for the disk
    private Task<Recording?>? reading;
    private double position; // seconds
    private float lastVolume; // the volume at the end of the last block
    private bool hasBegun;
    private bool isMuted; // whether it was silenced at its beginning and stays silent

    /// <summary>The volume from 0 to 1, including that of the groups.</summary>
    public float Volume { get; set; }

    /// <summary>The part of the volume that is used: less than 1 for copies of a sound that begin together.</summary>
    public float Share { get; set; } = 1;

    /// <summary>The speed: 2 is an octave higher and half as long.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>How many seconds the sound takes to fade out when it is stopped; with 0 it ends within the next block.</summary>
    public float FadeOut { get; set; }

    /// <summary>Whether to fade the sound out and end it.</summary>
    public bool IsStopping { get; set; }

    /// <summary>Whether the sound has ended and can be removed.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>
    /// Whether the sound has ended for the game. This is false for at least one whole frame,
    /// so that code waiting for the end sees the sound playing.
    /// </summary>
    public bool IsOver => HasEnded && Time.Frame > startFrame;

    /// <summary>Whether the other one plays the same sound and was started in the same frame.</summary>
    public bool IsCopyOf(Voice other) => sound == other.sound && startFrame == other.startFrame && !other.IsStopping;

    /// <summary>Whether the other one plays the same sound and is being stopped.</summary>
    public bool Restarts(Voice other) => sound == other.sound && other.IsStopping;

    /// <summary>Advances the sound without playing it.</summary>
    public void Skip(double seconds)
    {
        position += seconds * Speed;
        if (position >= duration) LoopOrEnd(duration);
        HasEnded |= IsStopping;
    }

    /// <summary>Adds the next block to the samples of the other voices. Those of left and right alternate.</summary>
    public void Mix(Span<float> target, int rate)
    {
        reading ??= sound.Read();
        // A sound whose volume is 0 at its beginning, such as that of a door behind the loading screen, stays silent: starting it in the
        // middle would be a sudden bang.
        if (isMuted || (!hasBegun && !isLoop && Volume == 0))
        {
            Skip(target.Length / 2.0 / rate);
            isMuted = position > MaxSilentStart;
        }
        else if (!reading.IsCompleted) return;
        else if (reading.Result is not { Length: > 0 } recording) HasEnded = true;
        else Mix(MemoryMarshal.Cast<float, StereoSample>(target), recording, rate);
        HasEnded |= IsStopping && lastVolume == 0;
    }

    private void Mix(Span<StereoSample> target, Recording recording, int rate)
    {
        var targetVolume = IsStopping ? Math.Max(0, lastVolume - target.Length / (FadeOut * rate)) : Share * Volume;
        if (!hasBegun)
        {
            hasBegun = true;
            lastVolume = targetVolume;
        }
        var slope = (targetVolume - lastVolume) / target.Length;
        var at = position * recording.Rate;
        var step = (double)Speed * recording.Rate / rate;
        for (var i = 0; i < target.Length && !HasEnded; i++, at += step)
        {
            if (at >= recording.Length)
            {
                position = at / recording.Rate;
                LoopOrEnd((double)recording.Length / recording.Rate);
                at = position * recording.Rate;
            }
            lastVolume += slope;
            target[i] += lastVolume * Interpolate(recording, at);
        }
        lastVolume = targetVolume;
        position = at / recording.Rate;
    }

    private StereoSample Interpolate(Recording recording, double at)
    {
        var first = Math.Min((int)at, recording.Length - 1);
        var second = first + 1 < recording.Length ? first + 1 : isLoop ? 0 : first;
        var fraction = (float)(at - first);
        return (1 - fraction) * Sample(recording, first) + fraction * Sample(recording, second);
    }

    private static StereoSample Sample(Recording recording, int index)
    {
        const float fullScale = 32768;
        var left = recording.GetSampleIndex(index);
        return new StereoSample(recording.Samples[left] / fullScale, recording.Samples[left + recording.Channels - 1] / fullScale);
    }

    private void LoopOrEnd(double length)
    {
        if (isLoop && length > 0) position %= length;
        else HasEnded = true;
    }

    private readonly record struct StereoSample(float Left, float Right)
    {
        public static StereoSample operator +(StereoSample one, StereoSample other) => new(one.Left + other.Left, one.Right + other.Right);

        public static StereoSample operator *(float factor, StereoSample pair) => new(factor * pair.Left, factor * pair.Right);
    }
}
