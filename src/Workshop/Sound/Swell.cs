using static Workshop.Sound.Recording;

namespace Workshop.Sound;

/// <summary>
/// How a held note fades in and out, in samples. In a loop, a note without an end fills the whole loop, and its end overlaps its start.
/// </summary>
public readonly record struct Swell(int Length, double Attack, double Release, bool IsRound)
{
    public static Swell Of(Note note, int loop, double attack, double release)
    {
        if (note.Seconds < 0 && loop > 0) return new Swell(loop + Rate, Rate, Rate, true);
        release = note["release", release];
        var seconds = note.Seconds < 0 ? .3 : note.Seconds;
        return new Swell((int)((seconds + release) * Rate), note["attack", attack] * Rate, release * Rate, false);
    }

    public float In(int sample) => Attack > 0 ? Curve.Rise(sample / Attack) : 1;

    public float Out(int sample) => Curve.Rise((Length - sample) / Release);
}
