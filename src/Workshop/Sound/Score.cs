/*
 * Turns the lines of a sound file into timed notes. The constructor sorts the lines into voices
 * and parts, resolves the playing order and computes the length. GetNotes then walks through that
 * order, matches each beat with the chord sounding at that time, and finds its key and seconds.
 * Notes are made lazily and draw on the shared random generator, so a second enumeration gives
 * slightly different ones.
 */
namespace Workshop.Sound;

/// <summary>A piece of music: voices, parts made of bars, and the order in which the parts are played.</summary>
public sealed class Score
{
    private readonly Dictionary<string, SoundLine> voices = [];
    private readonly Dictionary<string, Part> parts = [];
    private readonly List<Part> order;
    private readonly Random random;
    private readonly double tempo;
    private readonly int beats;
    private readonly double swing;

    /// <param name="beats">The number of beats in a bar.</param>
    /// <param name="swing">The delay of every second half beat; 0 for a straight rhythm.</param>
    public Score(List<SoundLine> lines, Random random, double tempo, int beats, double swing)
    {
        this.random = random;
        this.tempo = tempo;
        this.beats = beats;
        this.swing = swing;
        Part? part = null;
        foreach (var line in lines)
        {
            // Rows belong to the latest part line above them. A part can be modelled only on an
            // earlier one, whose rows are complete by then.
            if (line.Name == "voice") voices[line.FirstWord] = line;
            else if (line.Name == "part") parts[line.FirstWord] = part = ReadPart(line);
            else if (line.Name != "play") part?.Add(line);
        }
        // Looked up after the loop, so the play line may stand above the parts it names.
        var play = lines.Find(line => line.Name == "play")!;
        order = [.. play.Words.Select(name => FindPart(name, play))];
        // Eight bars of 4 beats at tempo 120 last 8 * 4 * 60 / 120 = 16 seconds. A part counts as
        // often as it is played.
        Seconds = order.Sum(part => part.Bars) * beats * 60 / tempo;
    }

    public double Seconds { get; }

    /// <summary>Returns all notes, part by part and voice by voice.</summary>
    public IEnumerable<Note> GetNotes()
    {
        var start = 0;
        foreach (var part in order)
        {
            var chords = part.ReadBeats(part.Chords, beats);
            foreach (var row in part.Voices)
            {
                var voice = voices.GetValueOrDefault(row.Name) ?? throw row.Fault($"there is no voice '{row.Name}'");
                // "-" is a rest. A "." is left over only where there was no earlier note to
                // extend.
                foreach (var beat in part.ReadBeats(row, beats).Where(beat => beat.Word is not ("-" or ".")))
                {
                    // Starts come from divisions, so the small tolerance keeps a chord that begins
                    // with the note from being missed. If none is found, FindLast returns a
                    // default Beat, whose Word is null.
                    var chord = chords.FindLast(chord => chord.Start <= beat.Start + 1e-6).Word
                        ?? throw part.Chords.Fault("the first chord is missing");
                    yield return CreateNote(voice, beat, start, part.Level, FindKey(beat.Word, chord, voice, row));
                }
            }
            start += part.Bars * beats;
        }
    }

    private Part ReadPart(SoundLine line)
    {
        var model = line.GetText("like", "");
        return new Part(line, model == "" ? null : FindPart(model, line), line.GetValue("level", 1, random));
    }

    private Part FindPart(string name, SoundLine line) => parts.GetValueOrDefault(name) ?? throw line.Fault($"there is no part '{name}'");

    private static int FindKey(string word, string chordName, SoundLine voice, SoundLine row)
    {
        // Keys are counted up from this one, not from the root: with Am7 and C3 (48), "1" is C
        // (48) and "2" is E (52).
        var lowest = Pitch.ParseKey(voice.GetText("from", "C3")) ?? throw voice.Fault("'from' needs a note");
        var chord = Chord.Find(chordName) ?? throw row.Fault($"'{chordName}' is no chord");
        return chord.FindKey(word, lowest) ?? throw row.Fault($"'{word}' is no note");
    }

    private Note CreateNote(SoundLine voice, Beat beat, int partStart, double partLevel, int key)
    {
        var start = GetSeconds(partStart + beat.Start);
        var end = GetSeconds(partStart + beat.Start + beat.Length * voice.GetValue("hold", 1, random));
        // Phrase and accent depend on the beat within the part, so both start over with each part.
        // The last factor varies the loudness by up to 5 percent.
        var level = voice.GetValue("level", 1, random) * partLevel * GetPhraseLevel(beat.Start) * GetAccentLevel(beat.Start)
            * (.95 + .1 * random.NextDouble());
        // The start is up to 8 ms late, but the duration is taken from the exact times and stays
        // the same.
        return new Note(voice, new ValueCurve(Pitch.GetHertz(key)), start + .008 * random.NextDouble(), end - start, level, 0, random);
    }

    /// <summary>
    /// The delay grows to its maximum at the half beat and shrinks to nothing at the next whole
    /// beat. With swing .3 and tempo 120, beat 1.5 moves to 1.65, which is .825 s instead of .75 s.
    /// </summary>
    private double GetSeconds(double beat) => 60 / tempo * (beat + swing * Math.Min(beat % 1, 1 - beat % 1));

    /// <summary>Returns a loudness that rises and falls once in four bars.</summary>
    private double GetPhraseLevel(double beat) => .84 + .16 * Math.Sin(Math.PI * (beat / beats % 4 / 4));

    /// <summary>
    /// The first beat of a bar is loudest, then the other whole beats, then everything between
    /// them.
    /// </summary>
    private double GetAccentLevel(double beat) => beat % beats == 0 ? 1 : beat % 1 == 0 ? .93 : .86;
}
