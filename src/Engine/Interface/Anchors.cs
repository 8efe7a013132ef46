using System.Numerics;

namespace Engine.Interface;

/// <summary>
/// Reads the words by which content attaches a frame to its parent, such as "top left", "middle", "fill" or "fill top".
/// A column as high as its parent is "fill left", "fill right" or "fill middle".
/// </summary>
internal static class Anchors
{
    public static (Vector2 Min, Vector2 Max, Vector2 Pivot) Parse(string words)
    {
        var min = new Vector2(0.5f);
        var max = new Vector2(0.5f);
        var fills = false;
        var keepsWidth = false;
        foreach (var word in words.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "middle": keepsWidth = true; break;
                case "fill": fills = true; break;
                case "left": min.X = max.X = 0; break;
                case "right": min.X = max.X = 1; break;
                case "bottom": min.Y = max.Y = 0; break;
                case "top": min.Y = max.Y = 1; break;
                default: throw new ArgumentException($"\"{words}\" isn't an anchor; use top, bottom, left, right, middle and fill");
            }
        }
        // "fill" stretches the frame along each axis for which no edge is named; "middle" keeps the width.
        var pivot = min;
        if (fills && min.X == 0.5f && !keepsWidth)
        {
            min.X = 0;
            max.X = 1;
        }
        if (fills && min.Y == 0.5f)
        {
            min.Y = 0;
            max.Y = 1;
        }
        return (min, max, pivot);
    }
}
