using static Workshop.Sound.Recording;

namespace Workshop.Sound;

/// <summary>An instrument that is struck or plucked, and then fades by itself.</summary>
/// <param name="ring">The seconds that middle C takes to fade.</param>
/// <param name="touch">The milliseconds until the mallet or finger leaves the instrument.</param>
/// <param name="knock">The loudness of the noise of the touch.</param>
/// <param name="bend">The change of the pitch while the note fades, as a share of the pitch.</param>
/// <param name="damp">The seconds that a damper takes to stop the note.</param>
public sealed class StruckInstrument(double ring, double touch, double knock, double bend, double damp, Partial[] partials) : IInstrument
{
    private const double MaxFrequency = 14000;

    private readonly double totalLevel = partials.Sum(partial => partial.Level);

    /// <param name="position">Where the string is plucked, as a share of its length. This determines which partials are weak.</param>
    /// <param name="weakening">How much weaker higher partials are.</param>
    /// <param name="shortening">How much sooner higher partials fade.</param>
    public static Partial[] GetStringPartials(int count, double position, double weakening, double shortening) =>
    [
        .. Enumerable.Range(1, count).Select(k => new Partial(
            k * (1 + .00012 * k * k), Math.Abs(Math.Sin(Math.PI * k * position)) / Math.Pow(k, weakening), 1 / (1 + shortening * (k - 1)))),
    ];

    public float[] Play(Note note, int loop)
    {
        var pitch = note.Pitch.Start;
        var seconds = ring * note["ring", 1] * Math.Sqrt(262 / pitch);
        var brightest = 450 * Math.Pow(2, 5 * note["bright", .5]);
        var attack = (int)(note["attack", touch / 1000] * Rate);
        var release = (int)(note["release", damp] * Rate);
        var stop = note.Seconds < 0 ? int.MaxValue - release : (int)(note.Seconds * Rate);

        var wave = new float[Math.Min((int)(seconds * 1.4 * Rate) + attack, stop + release)];
        foreach (var partial in partials.TakeWhile(partial => pitch * partial.Ratio < MaxFrequency))
        {
            // A soft mallet excites only the low partials.
            var softness = (1 + Math.Pow(pitch / brightest, 2)) / (1 + Math.Pow(pitch * partial.Ratio / brightest, 2));
            var level = partial.Level / totalLevel * softness * (.92 + .16 * note.Random.NextDouble());
            AddPartial(wave, note.Pitch, partial, level, seconds);
        }
        AddKnock(wave, Math.Min(brightest, 2 * pitch + 150), note.Random);

        for (var i = 0; i < Math.Min(attack, wave.Length); i++) wave[i] *= Easing.Rise(i / (double)attack);
        for (var i = stop; i < wave.Length; i++) wave[i] *= Easing.Rise(1 - (i - stop) / (double)release);
        return wave;
    }

    /// <summary>Adds a fading sine, calculated as the y of a point that turns around the origin and comes closer to it.</summary>
    private void AddPartial(float[] wave, ValueCurve pitch, Partial partial, double level, double seconds)
    {
        var fade = Math.Pow(.001, 1 / (seconds * partial.Ring * Rate));
        var isMoving = !pitch.IsSteady || bend != 0;
        var x = level;
        var y = 0.0;
        var sin = 0.0;
        var cos = 0.0;
        for (var i = 0; i < wave.Length; i++)
        {
            if (i % 32 == 0)
            {
                if (x * x + y * y < 1e-10) break;
                if (i == 0 || isMoving)
                {
                    var time = i / (seconds * Rate);
                    var hertz = partial.Ratio * pitch.Evaluate(time) * (1 + bend * (1 - Math.Exp(-6 * time)));
                    (sin, cos) = Math.SinCos(Math.Tau / Rate * hertz);
                    sin *= fade;
                    cos *= fade;
                }
            }
            (x, y) = (x * cos - y * sin, x * sin + y * cos);
            wave[i] += (float)y;
        }
    }

    private void AddKnock(float[] wave, double pitch, Random random)
    {
        var band = new BandPassFilter();
        band.SetFrequency(pitch, 2.5);
        for (var i = 0; i < Math.Min(wave.Length, Rate / 20); i++)
        {
            wave[i] += (float)(knock * band.Filter(random.NextDouble() * 2 - 1) * Math.Exp(-i / (.006 * Rate)));
        }
    }
}
