namespace Workshop.Sound;

/// <summary>
/// The reverb of a small wooden room: eight echoes that feed each other and get duller.
/// Also removes frequencies below 45 Hz and above 9 kHz.
/// </summary>
public sealed class Reverb
{
    private static readonly int[] Delays = [887, 1051, 1259, 1481, 1733, 1999, 2267, 2551];

    private readonly double[][] echoes = [.. Delays.Select(delay => new double[delay])];
    private readonly double[] decay;
    private readonly double[] outputs = new double[Delays.Length];
    private readonly double[] lowPassStates = new double[Delays.Length];
    private readonly double[] low = new double[2];
    private readonly double[] high = new double[2];
    private readonly int[] positions = new int[Delays.Length];

    private Reverb(double seconds) => decay = [.. Delays.Select(delay => Math.Pow(.001, delay / (seconds * Recording.Rate)))];

    /// <param name="amount">The loudness of the reverb.</param>
    /// <param name="seconds">The duration of the reverb.</param>
    public static void AddTo(Recording recording, double amount, double seconds)
    {
        var reverb = new Reverb(seconds);
        // The reverb at the end of a loop continues at its start. So the end is processed once without changing it, before the whole loop.
        if (recording.IsLoop)
        {
            var warmUpStart = Math.Max(0, recording.Length - (int)(3 * seconds * Recording.Rate));
            reverb.Process(recording.Channels, amount, from: warmUpStart, isWarmUp: true);
        }
        reverb.Process(recording.Channels, amount, from: 0, isWarmUp: false);
    }

    private void Process(float[][] channels, double amount, int from, bool isWarmUp)
    {
        var left = channels[0];
        var right = channels[^1];
        var isStereo = channels.Length == 2;
        for (var i = from; i < left.Length; i++)
        {
            var l = Clean(0, left[i]);
            var r = isStereo ? Clean(1, right[i]) : l;
            Echo(.25 * (l + r));
            if (isWarmUp) continue;
            left[i] = (float)(l + amount * (outputs[0] + outputs[2] + outputs[4] + outputs[6]));
            if (isStereo) right[i] = (float)(r + amount * (outputs[1] + outputs[3] + outputs[5] + outputs[7]));
        }
    }

    private double Clean(int side, double sample)
    {
        low[side] += .0064 * (sample - low[side]);
        return high[side] += .72 * (sample - low[side] - high[side]);
    }

    private void Echo(double sample)
    {
        var sum = 0.0;
        for (var k = 0; k < echoes.Length; k++) sum += outputs[k] = echoes[k][positions[k]];
        for (var k = 0; k < echoes.Length; k++)
        {
            lowPassStates[k] += .45 * ((outputs[k] - sum / 4) * decay[k] - lowPassStates[k]);
            echoes[k][positions[k]] = lowPassStates[k] + (k % 3 == 0 ? -sample : sample);
            if (++positions[k] == Delays[k]) positions[k] = 0;
        }
    }
}
