using System.Globalization;

namespace Workshop.Sound;

/// <summary>A line of a sound file: a name, words such as notes, then pairs of a key and its value.</summary>
public sealed class SoundLine
{
    private static readonly HashSet<string> Keys =
    [
        "at", "every", "times", "loose", "long", "level", "attack", "release", "bright", "ring", "width", "grain",
        "breath", "wobble", "vowel", "pan", "from", "hold", "like",
    ];

    private readonly int number;
    private readonly Dictionary<string, string> values = [];

    private SoundLine(string[] words, int number)
    {
        this.number = number;
        Name = words[0];
        var end = 1;
        while (end < words.Length && !Keys.Contains(words[end])) end++;
        Words = words[1..end];
        for (var i = end; i < words.Length; i += 2)
        {
            if (!Keys.Contains(words[i]) || i + 1 == words.Length) throw Fault($"'{words[i]}' is not a key with a value");
            values[words[i]] = words[i + 1];
        }
    }

    public string Name { get; }

    public string[] Words { get; }

    /// <summary>Reads all lines, except for empty ones and comments.</summary>
    public static List<SoundLine> ReadAll(IEnumerable<string> lines)
    {
        // A comment begins with a space and "#", because "#" also occurs in notes such as F#4.
        var words = lines.Select(line => (" " + line).Split(" #")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
        return [.. words.Select((line, i) => line.Length > 0 ? new SoundLine(line, i + 1) : null).OfType<SoundLine>()];
    }

    /// <summary>The first word. Throws a <see cref="FormatException"/> if there is none.</summary>
    public string FirstWord => Words.Length > 0 ? Words[0] : throw Fault($"something is missing after '{Name}'");

    /// <summary>The first word as a number.</summary>
    public double Number =>
        double.TryParse(FirstWord, CultureInfo.InvariantCulture, out var value) ? value : throw Fault($"'{FirstWord}' is no number");

    public string GetText(string key, string defaultValue) => values.GetValueOrDefault(key, defaultValue);

    /// <summary>Returns a key's value. <paramref name="progress"/> is the progress of the line's repetitions, from 0 to 1.</summary>
    public double GetValue(string key, double defaultValue, Random random, double progress = 0) =>
        values.TryGetValue(key, out var text) ? ReadValue(text, random).Evaluate(progress) : defaultValue;

    public ValueCurve ReadValue(string text, Random random)
    {
        try { return ValueCurve.Read(text, random); }
        catch (FormatException fault) { throw Fault(fault.Message); }
    }

    public FormatException Fault(string message) => new($"line {number}: {message}");
}
