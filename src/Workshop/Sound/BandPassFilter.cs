/*
 * Filters one sample at a time with two state values that carry over between calls, so each signal
 * needs its own instance. SetFrequency must come first, but may be repeated mid-signal because it
 * leaves the states alone.
 */
namespace Workshop.Sound;

/// <summary>Lets only the frequencies around one frequency pass.</summary>
public sealed class BandPassFilter
{
    private double slope;
    private double width;
    private double bandState;
    private double lowState;

    /// <param name="octaves">The width of the band.</param>
    public void SetFrequency(double hertz, double octaves)
    {
        slope = Math.Tan(Math.PI * Math.Min(hertz, 16000) / Recording.Rate);
        width = 2 * Math.Sinh(Math.Log(2) / 2 * octaves);
    }

    public double Filter(double sample)
    {
        var band = (bandState + slope * (sample - lowState)) / (1 + slope * (slope + width));
        var low = lowState + slope * band;
        bandState = 2 * band - bandState;
        lowState = 2 * low - lowState;
        // Scaling by width makes the gain 1 at the centre frequency.
        return width * band;
    }
}
