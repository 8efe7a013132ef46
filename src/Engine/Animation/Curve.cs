using System.Numerics;

namespace Engine.Animation;

/// <summary>
/// A smooth curve through keys. It is level at turning points and never goes beyond a key. In a loop, the last key leads into the first.
/// </summary>
internal sealed class Curve
{
    private const float Tolerance = 1e-6f;

    private readonly CurveSegment[] segments;

    /// <param name="roundLength">The length of a round if the curve loops, or else 0.</param>
    public Curve(IReadOnlyList<CurveKey> keys, float roundLength = 0)
    {
        if (roundLength > 0 && keys.Count > 1) keys = RepeatThreeTimes(keys, roundLength);
        segments = new CurveSegment[keys.Count];
        for (var i = 0; i < keys.Count; i++) segments[i] = CreateSegment(keys, i);
    }

    public Vector2 Evaluate(float time)
    {
        var i = segments.Length - 1;
        while (i > 0 && segments[i].Start > time) i--;
        return segments[i].Evaluate(time);
    }

    /// <summary>Adds the rounds before and after, so that both ends of the middle one join.</summary>
    private static List<CurveKey> RepeatThreeTimes(IReadOnlyList<CurveKey> keys, float roundLength)
    {
        var oneRound = keys.Where(key => key.Time < keys[0].Time + roundLength - Tolerance).ToList();
        return [.. oneRound.Select(key => key with { Time = key.Time - roundLength }),
            .. oneRound,
            .. oneRound.Select(key => key with { Time = key.Time + roundLength })];
    }

    private static CurveSegment CreateSegment(IReadOnlyList<CurveKey> keys, int i)
    {
        var from = keys[i];
        if (i == keys.Count - 1 || from.Ease == Ease.Step) return new CurveSegment(from.Time, 1, from.Value);
        var to = keys[i + 1];
        var length = to.Time - from.Time;
        var slope = (to.Value - from.Value) / length;
        var start = GetSlope(keys, i);
        var end = GetSlope(keys, i + 1);
        if (from.Ease == Ease.Sharp && to.Ease == Ease.Sharp)
        {
            start = slope;
            end = slope;
        }
        else if (from.Ease == Ease.Sharp) start = 2 * slope - end;
        else if (to.Ease == Ease.Sharp) end = 2 * slope - start;
        return new CurveSegment(from.Time, length, from.Value,
            length * start, length * (3 * slope - 2 * start - end), length * (start + end - 2 * slope));
    }

    /// <summary>Returns the slope at a key. The harmonic mean of both sides keeps the curve from going beyond the key.</summary>
    private static Vector2 GetSlope(IReadOnlyList<CurveKey> keys, int i)
    {
        if (i == 0 || i == keys.Count - 1) return default;
        var before = (keys[i].Value - keys[i - 1].Value) / (keys[i].Time - keys[i - 1].Time);
        var after = (keys[i + 1].Value - keys[i].Value) / (keys[i + 1].Time - keys[i].Time);
        return new Vector2(Mean(before.X, after.X), Mean(before.Y, after.Y));
    }

    private static float Mean(float before, float after) => before * after > 0 ? 2 * before * after / (before + after) : 0;

    /// <summary>The curve from one key to the next, as a polynomial of the elapsed share of time.</summary>
    private readonly record struct CurveSegment(
        float Start, float Length, Vector2 Value, Vector2 Linear = default, Vector2 Square = default, Vector2 Cube = default)
    {
        public Vector2 Evaluate(float time)
        {
            var share = Math.Clamp((time - Start) / Length, 0, 1);
            return Value + share * (Linear + share * (Square + share * Cube));
        }
    }
}
