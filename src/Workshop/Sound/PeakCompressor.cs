namespace Workshop.Sound;

/// <summary>Compresses peaks smoothly, so that a short click and a long rustle with equal peaks sound about equally loud.</summary>
public sealed class PeakCompressor
{
    private const int BlockLength = 64; // samples in 1.5 ms
    private const int WindowLength = 34; // blocks in 50 ms

    private readonly float[] samples;
    private readonly bool isLoop;
    private readonly double[] blockPeaks;
    private readonly double[] power;
    private readonly double[] smoothedPeaks;

    private PeakCompressor(float[] samples, bool isLoop)
    {
        this.samples = samples;
        this.isLoop = isLoop;
        var blocks = samples.Chunk(BlockLength).ToArray();
        blockPeaks = [.. blocks.Select(block => block.Max(Math.Abs))];
        power = [.. blocks.Select(block => block.Average(sample => sample * sample))];
        double[] nearbyPeaks = [.. blockPeaks.Select((_, i) => Enumerable.Range(i - 3, 7).Max(k => blockPeaks[Wrap(k)]))];
        smoothedPeaks = [.. nearbyPeaks.Select((_, i) => Enumerable.Range(i - 2, 5).Average(k => nearbyPeaks[Wrap(k)]))];
    }

    /// <param name="crest">How far peaks may exceed the loudest 50 ms, in decibels.</param>
    public static void Compress(float[] samples, bool isLoop, double crest)
    {
        var compressor = new PeakCompressor(samples, isLoop);
        compressor.Apply(compressor.FindLimit(crest));
    }

    private int Wrap(int block) => isLoop ? (block + blockPeaks.Length) % blockPeaks.Length : Math.Clamp(block, 0, blockPeaks.Length - 1);

    /// <summary>Returns the highest limit at which no peak exceeds the loudest 50 ms too far.</summary>
    private double FindLimit(double crest)
    {
        var high = blockPeaks.Max();
        var low = high / 8;
        for (var i = 0; i < 14 && GetCrest(high) > crest; i++)
        {
            var middle = (low + high) / 2;
            if (GetCrest(middle) > crest) high = middle;
            else low = middle;
        }
        return high;
    }

    /// <summary>Returns how far peaks exceed the loudest 50 ms with this limit, in decibels.</summary>
    private double GetCrest(double limit)
    {
        double[] gain = [.. smoothedPeaks.Select(height => limit / Math.Max(limit, height))];
        double[] loud = [.. power.Select((value, i) => value * gain[i] * gain[i])];
        var loudest = loud.Select((_, i) => loud[i..Math.Min(loud.Length, i + WindowLength)].Sum()).Max() / WindowLength;
        var top = blockPeaks.Select((value, i) => value * gain[i]).Max();
        return 10 * Math.Log10(top * top / loudest);
    }

    private void Apply(double limit)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var position = (i + .5) / BlockLength - .5;
            var block = (int)Math.Floor(position);
            var height = smoothedPeaks[Wrap(block)] + (smoothedPeaks[Wrap(block + 1)] - smoothedPeaks[Wrap(block)]) * (position - block);
            samples[i] *= (float)(limit / Math.Max(limit, height));
        }
    }
}
