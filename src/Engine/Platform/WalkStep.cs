using System.Text.RegularExpressions;

namespace Engine.Platform;

/// <summary>A step of a walk: its line in the text, and its words.</summary>
internal sealed partial record WalkStep(int Line, string[] Words)
{
    /// <summary>
    /// Reads the steps of a text. Line ends and commas separate steps, spaces separate words, and words in quotes can contain spaces.
    /// </summary>
    public static List<WalkStep> ReadAll(string text)
    {
        var steps = new List<WalkStep>();
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = new List<string>();
            foreach (var word in WordPattern().Matches(line).Select(match => match.Value).TakeWhile(word => word[0] != '#').Append(","))
            {
                if (word == "\"") throw new WalkException($"line {number}: a quote isn't closed");
                if (word != ",") words.Add(word.Replace("\"", ""));
                else if (words.Count > 0)
                {
                    steps.Add(new WalkStep(number, [.. words]));
                    words = [];
                }
            }
        }
        return steps;
    }

    public override string ToString() => string.Join(' ', Words.Select(word => word.Contains(' ') ? $"\"{word}\"" : word));

    [GeneratedRegex("""(?:"[^"]*"|[^\s,"])+|[,"]""")]
    private static partial Regex WordPattern();
}
