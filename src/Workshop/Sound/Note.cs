namespace Workshop.Sound;

/// <summary>One note to be played, and what its line asks for.</summary>
/// <param name="At">Seconds from the start of the sound.</param>
/// <param name="Seconds">Until it ends; negative if it rings as long as it likes.</param>
/// <param name="Along">How far, from 0 to 1, the repeats of its line have come.</param>
public readonly record struct Note(SoundLine Line, Glide Pitch, double At, double Seconds, double Level, double Along, Random Dice)
{
    /// <summary>The value of a key in the note's line.</summary>
    public double this[string key, double usual] => Line.Value(key, usual, Dice, Along);
}
