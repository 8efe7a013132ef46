namespace Workshop.Sound;

/// <summary>Converts names of notes to piano keys, and piano keys to hertz.</summary>
public static class Pitch
{
    private const string Keys = "C.D.EF.G.A.B";

    public static double GetHertz(int key) => 440 * Math.Pow(2, (key - 69) / 12.0);

    /// <summary>Returns the piano key for the name of a note, or null. C4 is 60, and C without an octave is 0.</summary>
    public static int? ParseKey(string name)
    {
        var letters = name.TakeWhile(c => !char.IsDigit(c)).Count();
        var step = name.StartsWith('.') || name == "" ? -1 : Keys.IndexOf(name[0]);
        if (step < 0 || name[1..letters].Trim('#', 'b') != "") return null;

        var octave = -1;
        if (letters < name.Length && !int.TryParse(name[letters..], out octave)) return null;
        return step + name.Count(c => c == '#') - name.Count(c => c == 'b') + 12 * (octave + 1);
    }
}
