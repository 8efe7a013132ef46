namespace Workshop.Sound;

/// <summary>A part of a piece of music, with a row of bars for its chords and one for each voice.</summary>
public sealed class Part
{
    private const string ChordRow = "chords";

    private readonly SoundLine head;
    private readonly Dictionary<string, SoundLine> rows;

    /// <param name="model">Another part, whose rows are used unless this one replaces them; null if there is none.</param>
    public Part(SoundLine head, Part? model, double level)
    {
        this.head = head;
        rows = model is null ? [] : new(model.rows);
        Level = level;
    }

    public double Level { get; }

    public IEnumerable<SoundLine> Voices => rows.Values.Where(row => row.Name != ChordRow);

    public SoundLine Chords => rows.GetValueOrDefault(ChordRow) ?? throw head.Fault("this part has no chords");

    public int Bars => Chords.Words.Count(word => word == "|") + 1;

    public void Add(SoundLine row) => rows[row.Name] = row;

    /// <summary>
    /// Reads a row. Each bar is divided evenly into its words, and each word into the notes in it, joined by "_".
    /// "." extends the last note. If the row begins with "=", its bars are repeated until the part ends.
    /// </summary>
    public List<Beat> ReadBeats(SoundLine row, int beats)
    {
        var bars = string.Join(' ', row.Words).Split('|');
        if (bars[0].StartsWith('=')) bars[0] = bars[0][1..];
        else if (bars.Length != Bars) throw row.Fault($"{row.Name} has {bars.Length} bars, the chords have {Bars}");

        var notes = new List<Beat>();
        for (var bar = 0; bar < Bars; bar++)
        {
            var words = bars[bar % bars.Length].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            for (var w = 0; w < words.Length; w++)
            {
                var noteNames = words[w].Split('_');
                var length = (double)beats / words.Length / noteNames.Length;
                for (var n = 0; n < noteNames.Length; n++)
                {
                    if (noteNames[n] == "." && notes.Count > 0) notes[^1] = notes[^1] with { Length = notes[^1].Length + length };
                    else notes.Add(new Beat(bar * beats + (w * noteNames.Length + n) * length, length, noteNames[n]));
                }
            }
        }
        return notes;
    }
}
