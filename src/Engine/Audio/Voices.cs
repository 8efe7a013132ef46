namespace Engine.Audio;

/// <summary>All sounds that are being played. The game and the audio thread both use this list, under a lock.</summary>
internal static class Voices
{
    private const float CompressionThreshold = 0.7f; // samples above this are compressed, so that many sounds at once don't crackle
    private const float MaxLevel = 0.89f; // leaves 1 dB for the machine's own processing

    private static readonly Lock gate = new();
    private static readonly List<Voice> voices = [];

    public static void Add(Voice voice)
    {
        lock (gate)
        {
            // When a refilled fridge is opened, all food lands at once, and equal sounds would add up to a bang.
            // So each copy is half as loud as the previous one.
            if (voices.FindLast(voice.IsCopyOf) is { } previous) voice.Share = previous.Share / 2;
            // Decoding packed music at two positions at once is slow. So a piece that is played again doesn't fade out first.
            foreach (var old in voices.FindAll(voice.Restarts)) old.FadeOut = 0;
            voices.Add(voice);
        }
    }

    /// <summary>Advances all sounds without playing them.</summary>
    public static void Skip(double seconds)
    {
        lock (gate)
        {
            foreach (var voice in voices) voice.Skip(seconds);
            voices.RemoveAll(static voice => voice.HasEnded);
        }
    }

    /// <summary>Mixes the next block. The samples of left and right alternate.</summary>
    public static void Mix(Span<float> target, int rate)
    {
        target.Clear();
        lock (gate)
        {
            foreach (var voice in voices) voice.Mix(target, rate);
            voices.RemoveAll(static voice => voice.HasEnded);
        }
        foreach (ref var sample in target)
            if (Math.Abs(sample) > CompressionThreshold) sample = MathF.CopySign(Compress(Math.Abs(sample)), sample);
    }

    private static float Compress(float level)
    {
        const float range = MaxLevel - CompressionThreshold;
        return CompressionThreshold + range * MathF.Tanh((level - CompressionThreshold) / range);
    }
}
