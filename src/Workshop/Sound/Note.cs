namespace Workshop.Sound;

/// <summary>A note to play, and the line of the sound file that describes it.</summary>
/// <param name="At">Seconds from the start of the sound.</param>
/// <param name="Seconds">The duration; negative if the note may ring until it has faded.</param>
/// <param name="Progress">The progress of the line's repetitions, from 0 to 1.</param>
public readonly record struct Note(
    SoundLine Line, ValueCurve Pitch, double At, double Seconds, double Level, double Progress, Random Random)
{
    /// <summary>Returns the value of a key in the note's line, or the usual value if it is missing.</summary>
    public double this[string key, double defaultValue] => Line.GetValue(key, defaultValue, Random, Progress);
}
