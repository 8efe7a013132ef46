namespace Workshop.Sound;

/// <summary>The timbre of flutes, whistles and humming: constant overtones, and a breath that is strongest at the start.</summary>
public sealed class PipeTimbre : Timbre
{
    private readonly BandPassFilter band = new();

    public PipeTimbre(Note note, double[] levels)
    {
        var brightness = 2 * note["bright", .5];
        Levels = [.. levels.Select((level, k) => level * Math.Pow(brightness, k))];
    }

    public override void SetPitch(double hertz, double progress) => band.SetFrequency(hertz, .25);

    public override double FilterBreath(double air, double strength, double seconds) =>
        band.Filter(air) * strength * (2.5 + 5 * Math.Exp(-seconds / .04));
}
