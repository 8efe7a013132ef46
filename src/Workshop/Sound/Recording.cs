namespace Workshop.Sound;

/// <summary>
/// The samples of a sound, to which notes are added: one channel for an effect, two for music. A loop has its final length from the start.
/// </summary>
public sealed class Recording
{
    public const int Rate = 44100;

    private readonly int loop;
    private int end;

    public Recording(bool isStereo, double loopSeconds)
    {
        loop = (int)Math.Round(loopSeconds * Rate);
        var length = loop > 0 ? loop : Rate;
        Channels = isStereo ? [new float[length], new float[length]] : [new float[length]];
    }

    public float[][] Channels { get; }

    public bool IsLoop => loop > 0;

    /// <summary>The length of the loop in samples; 0 for a sound that plays once.</summary>
    public int Loop => loop;

    public int Length => Channels[0].Length;

    /// <summary>The file's sample rate.</summary>
    public int FileRate { get; private set; } = Rate;

    /// <summary>Mixes samples in, with one level for each channel.</summary>
    public void Add(float[] wave, int start, ReadOnlySpan<float> levels)
    {
        end = Math.Max(end, start + wave.Length);
        if (!IsLoop && end > Length) Resize(2 * end);
        for (var channel = 0; channel < Channels.Length; channel++)
        {
            var samples = Channels[channel];
            var level = levels[channel];
            for (var i = 0; i < wave.Length; i++)
            {
                // A note that goes beyond the end of a loop continues at its start.
                var position = IsLoop ? (start + i + loop) % loop : start + i;
                samples[position] += level * wave[i];
            }
        }
    }

    /// <summary>Removes the unused samples after the last note, except for some seconds for the reverb.</summary>
    public void TrimAfter(double seconds) => Resize(end + (int)(seconds * Rate));

    /// <summary>Halves the sample rate by averaging pairs of samples. That loses frequencies above a quarter of the old rate.</summary>
    public void Halve()
    {
        FileRate = Rate / 2;
        for (var i = 0; i < Channels.Length; i++)
        {
            var samples = Channels[i];
            Channels[i] = [.. Enumerable.Range(0, samples.Length / 2).Select(k => (samples[2 * k] + samples[2 * k + 1]) / 2)];
        }
    }

    public void Resize(int length)
    {
        for (var i = 0; i < Channels.Length; i++) Array.Resize(ref Channels[i], length);
    }
}
