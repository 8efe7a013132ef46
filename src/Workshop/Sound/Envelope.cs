using static Workshop.Sound.Recording;

namespace Workshop.Sound;

/// <summary>
/// The length and the fades of a held note, in samples. In a loop, a note without an end fills the whole loop, and its end overlaps
/// its start.
/// </summary>
public readonly record struct Envelope(int Length, double Attack, double Release, bool FillsLoop)
{
    /// <param name="loop">The length of the loop in samples, or 0.</param>
    /// <param name="attack">The seconds to fade in, unless the note sets them.</param>
    /// <param name="release">The seconds to fade out, unless the note sets them.</param>
    public static Envelope Create(Note note, int loop, double attack, double release)
    {
        if (note.Seconds < 0 && loop > 0) return new Envelope(loop + Rate, Rate, Rate, true);
        release = note["release", release];
        var seconds = note.Seconds < 0 ? .3 : note.Seconds;
        return new Envelope((int)((seconds + release) * Rate), note["attack", attack] * Rate, release * Rate, false);
    }

    public float GetFadeIn(int sample) => Attack > 0 ? Easing.Rise(sample / Attack) : 1;

    public float GetFadeOut(int sample) => Easing.Rise((Length - sample) / Release);
}
