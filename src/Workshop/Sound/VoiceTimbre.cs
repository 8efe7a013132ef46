namespace Workshop.Sound;

/// <summary>The timbre of a voice that sings one vowel after the other.</summary>
public sealed class VoiceTimbre : Timbre
{
    private const int Overtones = 32;
    private const double MaxFrequency = 5500;

    /// <summary>For each vowel three resonances in hertz, the loudness, and the share of the voice; the rest is breath.</summary>
    private static readonly Dictionary<char, double[]> Vowels = new()
    {
        ['a'] = [760, 1250, 2600, 1, 1],
        ['e'] = [520, 1800, 2550, .8, 1],
        ['i'] = [320, 2150, 2900, .7, 1],
        ['o'] = [470, 850, 2500, .9, 1],
        ['u'] = [340, 780, 2300, .7, 1],
        ['m'] = [260, 900, 2200, .5, 1],
        ['h'] = [650, 1250, 2600, .35, .05],
    };

    private readonly double size;
    private readonly ValueCurve[] shape;
    private readonly double[] resonances = new double[3];
    private readonly BandPassFilter near = new();
    private readonly BandPassFilter far = new();
    private double loudness;
    private double voice;

    /// <param name="size">A factor for the resonances: low for a man, high for a baby.</param>
    public VoiceTimbre(Note note, double size)
    {
        this.size = size;
        Levels = new double[Overtones];
        var vowels = note.Line.GetText("vowel", "a").Split('>')
            .Select(name => Vowels.GetValueOrDefault(name.FirstOrDefault()) ?? throw note.Line.Fault($"'{name}' is no vowel")).ToArray();
        shape = [.. Enumerable.Range(0, 5).Select(k => new ValueCurve(vowels.Select(vowel => vowel[k])))];
    }

    public override double DriftPitch(double cents, Random random) => cents + (.4 * (random.NextDouble() - .5) - .002 * cents);

    public override void SetPitch(double hertz, double progress)
    {
        for (var k = 0; k < resonances.Length; k++) resonances[k] = shape[k].Evaluate(progress) * size;
        loudness = shape[3].Evaluate(progress);
        voice = shape[4].Evaluate(progress);
        for (var k = 1; k <= Overtones; k++) Levels[k - 1] = k * hertz > MaxFrequency ? 0 : 1.6 * loudness * voice * GetGain(k * hertz) / k;
        near.SetFrequency(resonances[0], 1);
        far.SetFrequency(resonances[1], .7);
    }

    public override double FilterBreath(double air, double strength, double seconds) =>
        (near.Filter(air) + far.Filter(air)) * loudness * (.6 * strength + 1.2 * (1 - voice));

    /// <summary>Returns how much the mouth amplifies a frequency.</summary>
    private double GetGain(double hertz)
    {
        var gain = 1.0;
        foreach (var resonance in resonances)
        {
            var x = hertz / resonance;
            var width = 90 / resonance + .06;
            gain /= Math.Sqrt((1 - x * x) * (1 - x * x) + x * x * width * width);
        }
        return Math.Min(gain, 8);
    }
}
