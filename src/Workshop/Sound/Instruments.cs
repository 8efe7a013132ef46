/*
 * Maps the instrument names of sound files to shared IInstrument objects that are built once.
 * Struck instruments are described by a list of partials, while pipes and voices are sustained
 * instruments that differ in the timbre they create for a note. Find is the way in, and the caller
 * then plays its notes on the result.
 */
namespace Workshop.Sound;

/// <summary>All instruments by name.</summary>
public static class Instruments
{
    /// <summary>
    /// In each partial, the frequency and ring are factors of the note's own. The marimba's second
    /// partial, for example, sounds at 3.97 times the pitch, so at about 1747 Hz for a note of 440
    /// Hz, with level .16 and .28 of the ring.
    /// </summary>
    private static readonly Dictionary<string, IInstrument> All = new()
    {
        ["marimba"] = new StruckInstrument(1.10, 3.0, .20, 0, .50, [new(1, 1, 1), new(3.97, .16, .28), new(9.5, .04, .1)]),
        ["block"] = new StruckInstrument(.14, 1.2, .35, 0, .10, [new(1, 1, 1), new(2.57, .4, .6), new(4.3, .16, .4), new(6.8, .07, .3)]),
        ["crate"] = new StruckInstrument(.17, 2.5, .50, -.06, .10,
            [new(1, 1, 1), new(1.48, .6, .9), new(2.12, .45, .7), new(2.9, .3, .5), new(4.1, .15, .4), new(5.6, .08, .3)]),
        ["drum"] = new StruckInstrument(.40, 3.0, .40, -.2, .10,
            [new(1, 1, 1), new(1.59, .5, .7), new(2.14, .3, .5), new(2.3, .25, .5), new(2.65, .18, .4), new(3.2, .1, .3)]),
        ["bars"] = new StruckInstrument(
            3.20, 2.5, .05, 0, .60, [new(1, 1, 1), new(1.002, .3, 1.5), new(4.01, .14, .3), new(10.2, .03, .1)]),
        ["musicbox"] = new StruckInstrument(2.40, 1.0, .10, 0, .90,
            [new(1, 1, 1), new(1.003, .25, 1.2), new(2.01, .22, .6), new(3.02, .06, .4), new(6.3, .05, .12)]),
        ["bell"] = new StruckInstrument(1.80, 1.5, .05, 0, .80,
        [
            new(.5, .2, 1.2), new(1, 1, 1), new(1.004, .3, 1.1), new(2, .45, .6), new(2.41, .22, .5), new(3.01, .16, .35),
            new(4.2, .08, .25),
        ]),
        ["glass"] = new StruckInstrument(.60, 1.0, .10, 0, .20, [new(1, 1, 1), new(2.32, .35, .6), new(4.25, .14, .4), new(6.6, .05, .3)]),
        ["tin"] = new StruckInstrument(.45, 1.5, .20, 0, .20,
            [new(1, 1, 1), new(1.52, .7, .9), new(2.27, .5, .8), new(2.94, .35, .6), new(3.63, .25, .5), new(5.1, .14, .4)]),
        ["bubble"] = new StruckInstrument(.13, 4.0, .00, .5, .05, [new(1, 1, 1), new(2, .05, .6)]),

        ["string"] = new StruckInstrument(2.60, 1.5, .12, 0, .15, StruckInstrument.GetStringPartials(16, .21, 1.15, .22)),
        ["harp"] = new StruckInstrument(3.20, 2.5, .06, 0, .45, StruckInstrument.GetStringPartials(12, .31, 1.6, .18)),
        ["piano"] = new StruckInstrument(6.00, 5.0, .10, 0, .18, StruckInstrument.GetStringPartials(11, .13, 1.75, .12)),
        ["bass"] = new StruckInstrument(3.00, 4.0, .10, 0, .09, StruckInstrument.GetStringPartials(9, .3, 1.3, .25)),

        ["flute"] = CreatePipe(.055, .12, .14, 9, 1, .26, .12, .045, .02),
        ["whistle"] = CreatePipe(.015, .03, .05, 0, 1, .06, .015),
        ["reed"] = CreatePipe(.03, .06, .02, 5, 1, .12, .42, .1, .18, .06, .07, .03),
        ["hum"] = CreatePipe(.2, .2, 0, 0, 1, .7, .3, .22, .1, .08, .04),

        ["man"] = CreateVoice(.05, .10, .10, 12, .88),
        ["woman"] = CreateVoice(.05, .10, .12, 14, 1.04),
        ["child"] = CreateVoice(.04, .09, .12, 12, 1.22),
        ["baby"] = CreateVoice(.04, .08, .12, 10, 1.4),

        ["noise"] = new NoiseInstrument(),
    };

    /// <summary>
    /// Names must match exactly, including case; an unknown name gives null, which the caller has
    /// to handle.
    /// </summary>
    public static IInstrument? Find(string name) => All.GetValueOrDefault(name);

    /// <summary>
    /// The timbre is created anew for a note because it holds the state of a breath filter, which
    /// notes must not share. The levels are those of the overtones, starting with the fundamental.
    /// PipeTimbre scales them by powers of twice the note's "bright" value: at .25, the flute's 1,
    /// .26, .12 become 1, .13, .03.
    /// </summary>
    private static SustainedInstrument CreatePipe(double attack, double release, double breath, double wobble, params double[] levels) =>
        new(attack, release, breath, wobble, note => new PipeTimbre(note, levels));

    private static SustainedInstrument CreateVoice(double attack, double release, double breath, double wobble, double size) =>
        new(attack, release, breath, wobble, note => new VoiceTimbre(note, size));
}
