namespace Workshop.Sound;

/// <summary>The notes of a chord, such as Am7 or C/E.</summary>
public sealed class Chord
{
    private const int Octave = 12;
    private const int Fifth = 2;

    private static readonly Dictionary<string, int[]> Kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["7"] = [0, 4, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["m7"] = [0, 3, 7, 10],
        ["6"] = [0, 4, 7, 9],
        ["sus4"] = [0, 5, 7],
    };

    private readonly int[] notes;
    private readonly int lowest;

    private Chord(int[] notes, int lowest) => (this.notes, this.lowest) = (notes, lowest);

    /// <summary>Returns the chord with this name, or null if there is none.</summary>
    public static Chord? Find(string name)
    {
        var halves = name.Split('/');
        var letters = halves[0].Length > 1 && halves[0][1] is '#' or 'b' ? 2 : 1;
        if (Pitch.Key(halves[0][..letters]) is not { } root || !Kinds.TryGetValue(halves[0][letters..], out var steps)) return null;
        if (Pitch.Key(halves.Length > 1 ? halves[1] : halves[0][..letters]) is not { } lowest) return null;
        return new Chord([.. steps.Select(step => root + step)], lowest);
    }

    /// <summary>
    /// Returns the piano key for a word, or null. A word is the name of a note, r for the bass note, f for the fifth, or 1, 2, 3...
    /// for the notes of the chord, counted upwards from a key.
    /// </summary>
    public int? Key(string word, int from)
    {
        if (char.IsUpper(word[0])) return Pitch.Key(word);
        if (word == "r") return Count(1, from, lowest);
        if (word == "f") return Count(1, from, notes[Fifth]);
        return int.TryParse(word, out var place) && place > 0 ? Count(place, from, notes) : null;
    }

    private static int Count(int place, int from, params int[] notes)
    {
        var key = from;
        while (!notes.Any(note => (key - note) % Octave == 0) || --place > 0) key++;
        return key;
    }
}
