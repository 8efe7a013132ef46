using static Workshop.Sound.Recording;

namespace Workshop.Sound;

/// <summary>An instrument that sounds until the note ends, such as a flute or a voice.</summary>
/// <param name="attack">The seconds to fade in.</param>
/// <param name="release">The seconds to fade out.</param>
/// <param name="breath">The loudness of the breath.</param>
/// <param name="wobble">The strength of the vibrato, in cents.</param>
public sealed class SustainedInstrument(
    double attack, double release, double breath, double wobble, Func<Note, Timbre> createTimbre)
    : IInstrument
{
    public float[] Play(Note note, int loop)
    {
        var envelope = Envelope.Create(note, loop, attack, release);
        var timbre = createTimbre(note);
        var breathStrength = note["breath", breath];
        var vibrato = note["wobble", wobble];
        var vibratoSpeed = 5 + note.Random.NextDouble();

        var drift = 0.0;
        var phase = 0.0;
        var step = 0.0;
        var wave = new float[envelope.Length];
        for (var i = 0; i < wave.Length; i++)
        {
            var time = i / (double)Rate;
            if (i % 32 == 0)
            {
                var progress = i / (double)wave.Length;
                drift = timbre.DriftPitch(drift, note.Random);
                var scoop = envelope.FillsLoop ? 0 : 30 * Math.Exp(-time / .03);
                var cents = drift + vibrato * Math.Sin(Math.Tau * vibratoSpeed * time) * Math.Min(1, time / .35) - scoop;
                var hertz = note.Pitch.Evaluate(progress) * Math.Pow(2, cents / 1200);
                timbre.SetPitch(hertz, progress);
                step = hertz / Rate;
            }
            phase += step - Math.Floor(phase);
            var tone = GetTone(phase, timbre.Levels) + timbre.FilterBreath(note.Random.NextDouble() * 2 - 1, breathStrength, time);
            var loudness = envelope.FillsLoop ? .5 : .35 + .15 * Math.Exp(-time / .06);
            wave[i] = (float)(tone * loudness) * envelope.GetFadeIn(i) * envelope.GetFadeOut(i);
        }
        return wave;
    }

    /// <summary>Returns the sum of all overtones. Each sine is calculated from the two before it.</summary>
    private static double GetTone(double phase, double[] levels)
    {
        var (sin, cos) = Math.SinCos(Math.Tau * phase);
        var tone = 0.0;
        var before = 0.0;
        foreach (var level in levels)
        {
            tone += level * sin;
            (before, sin) = (sin, 2 * cos * sin - before);
        }
        return tone;
    }
}
