namespace Workshop.Sound;

/// <summary>Lets only the frequencies around one frequency pass.</summary>
public sealed class BandPassFilter
{
    private double slope;
    private double width;
    private double first;
    private double second;

    public void SetFrequency(double hertz, double octaves)
    {
        slope = Math.Tan(Math.PI * Math.Min(hertz, 16000) / Recording.Rate);
        width = 2 * Math.Sinh(Math.Log(2) / 2 * octaves);
    }

    public double Filter(double sample)
    {
        var band = (first + slope * (sample - second)) / (1 + slope * (slope + width));
        var low = second + slope * band;
        first = 2 * band - first;
        second = 2 * low - second;
        return width * band;
    }
}
