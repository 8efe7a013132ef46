using System.Globalization;

namespace Workshop.Sound;

/// <summary>
/// A value that can change during a sound: "3" stays 3, "2~4" is a random number from 2 to 4, and "2>5>3" changes from 2 to 5 to 3.
/// Names of notes are converted to hertz.
/// </summary>
public readonly struct ValueCurve
{
    private readonly double[] points;

    public ValueCurve(params IEnumerable<double> points) => this.points = [.. points];

    public double Start => points[0];

    public bool IsSteady => points.Length == 1;

    /// <summary>Parses a value, and chooses its random numbers now.</summary>
    public static ValueCurve Read(string text, Random random) => new(text.Split('>').Select(point => ReadPoint(point, random)));

    public ValueCurve Multiply(double factor) => new(points.Select(point => point * factor));

    /// <param name="progress">The progress of the sound, from 0 to 1.</param>
    public double Evaluate(double progress)
    {
        if (IsSteady) return points[0];
        var position = Math.Clamp(progress, 0, 1) * (points.Length - 1);
        var i = Math.Min((int)position, points.Length - 2);
        return points[i] + (points[i + 1] - points[i]) * Easing.Rise(position - i);
    }

    private static double ReadPoint(string text, Random random)
    {
        var ends = text.Split('~');
        var from = ReadNumber(ends[0]);
        return ends.Length == 1 ? from : from + (ReadNumber(ends[1]) - from) * random.NextDouble();
    }

    private static double ReadNumber(string text)
    {
        if (double.TryParse(text, CultureInfo.InvariantCulture, out var number)) return number;
        return Pitch.ParseKey(text) is { } key ? Pitch.GetHertz(key) : throw new FormatException($"'{text}' is no note and no number");
    }
}
