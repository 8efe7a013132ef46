namespace Workshop.Sound;

/// <summary>Names of notes, keys of the piano and hertz.</summary>
public static class Pitch
{
    private const string Keys = "C.D.EF.G.A.B";

    public static double Hertz(int key) => 440 * Math.Pow(2, (key - 69) / 12.0);

    /// <summary>The piano key of a note's name, or null if it is none: C4 is 60, and without an octave C is 0.</summary>
    public static int? Key(string name)
    {
        var letters = name.TakeWhile(c => !char.IsDigit(c)).Count();
        var step = name.StartsWith('.') || name == "" ? -1 : Keys.IndexOf(name[0]);
        if (step < 0 || name[1..letters].Trim('#', 'b') != "") return null;

        var octave = -1;
        if (letters < name.Length && !int.TryParse(name[letters..], out octave)) return null;
        return step + name.Count(c => c == '#') - name.Count(c => c == 'b') + 12 * (octave + 1);
    }
}
