namespace Workshop.Sound;

/// <summary>The notes of a chord, such as Am7 or C/E.</summary>
public sealed class Chord
{
    private const int Octave = 12;
    private const int Fifth = 2; // its index in the notes

    private static readonly Dictionary<string, int[]> StepsByKind = new()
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
    private readonly int bass;

    private Chord(int[] notes, int bass) => (this.notes, this.bass) = (notes, bass);

    /// <summary>Returns the chord with this name, or null if there is none.</summary>
    public static Chord? Find(string name)
    {
        var halves = name.Split('/');
        var letters = halves[0].Length > 1 && halves[0][1] is '#' or 'b' ? 2 : 1;
        var rootName = halves[0][..letters];
        if (Pitch.ParseKey(rootName) is not { } root || !StepsByKind.TryGetValue(halves[0][letters..], out var steps)) return null;
        if (Pitch.ParseKey(halves.Length > 1 ? halves[1] : rootName) is not { } bass) return null;
        return new Chord([.. steps.Select(step => root + step)], bass);
    }

    /// <summary>
    /// Returns the piano key for a word, or null. A word is the name of a note, r for the bass note, f for the fifth, or 1, 2, 3...
    /// for the notes of the chord, counted upwards from a key.
    /// </summary>
    public int? FindKey(string word, int from)
    {
        if (char.IsUpper(word[0])) return Pitch.ParseKey(word);
        if (word == "r") return FindNthKey(1, from, bass);
        if (word == "f") return FindNthKey(1, from, notes[Fifth]);
        return int.TryParse(word, out var number) && number > 0 ? FindNthKey(number, from, notes) : null;
    }

    /// <summary>Returns the n-th key, counted upwards, that is one of the notes in any octave.</summary>
    private static int FindNthKey(int number, int from, params int[] notes)
    {
        for (var key = from; ; key++)
        {
            var isInChord = notes.Any(note => (key - note) % Octave == 0);
            if (isInChord && --number == 0) return key;
        }
    }
}
