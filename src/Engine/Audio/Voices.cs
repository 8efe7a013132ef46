namespace Engine.Audio;

/// <summary>Everything that sounds at this moment. The game and the loudspeaker's thread meet here and nowhere else.</summary>
internal static class Voices
{
    private const float Clean = 0.7f; // louder than this is rounded off, since many sounds at once must not crackle
    private const float Loudest = 0.89f; // 1 dB is left for whatever the machine does with it

    private static readonly Lock gate = new();
    private static readonly List<Voice> voices = [];

    public static void Add(Voice voice)
    {
        lock (gate) voices.Add(voice);
    }

    /// <summary>Time passes without anybody hearing it.</summary>
    public static void Skip(double seconds)
    {
        lock (gate)
        {
            foreach (var voice in voices) voice.Skip(seconds);
            voices.RemoveAll(static voice => voice.IsSpent);
        }
    }

    /// <summary>Fills the next stretch; left and right take turns.</summary>
    public static void Mix(Span<float> target, int rate)
    {
        target.Clear();
        lock (gate)
        {
            foreach (var voice in voices) voice.Mix(target, rate);
            voices.RemoveAll(static voice => voice.IsSpent);
        }
        foreach (ref var sample in target)
            if (Math.Abs(sample) > Clean) sample = MathF.CopySign(RoundOff(Math.Abs(sample)), sample);
    }

    private static float RoundOff(float loud) => Clean + (Loudest - Clean) * MathF.Tanh((loud - Clean) / (Loudest - Clean));
}
