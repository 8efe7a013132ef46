using static Workshop.Sound.Recording;

namespace Workshop.Sound;

/// <summary>
/// The length and the fades of a held note, in samples. In a loop, a note without an end fills the whole loop, and its end overlaps
/// its start.
/// </summary>
public readonly record struct Envelope(int Length, double Attack, double Release, bool FillsLoop)
{
    public static Envelope Of(Note note, int loop, double attack, double release)
    {
        if (note.Seconds < 0 && loop > 0) return new Envelope(loop + Rate, Rate, Rate, true);
        release = note["release", release];
        var seconds = note.Seconds < 0 ? .3 : note.Seconds;
        return new Envelope((int)((seconds + release) * Rate), note["attack", attack] * Rate, release * Rate, false);
    }

    public float In(int sample) => Attack > 0 ? Easing.Rise(sample / Attack) : 1;

    public float Out(int sample) => Easing.Rise((Length - sample) / Release);
}
