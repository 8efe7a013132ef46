using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Two tones that replace a picture's colours by their brightness: black becomes the dark one, white the light one.</summary>
public readonly record struct Duotone(Color Dark, Color Light)
{
    private const float Red = 0.3f, Green = 0.59f, Blue = 0.11f; // the channels' shares in brightness

    /// <summary>Returns a filter that applies the two tones to the result of another filter.</summary>
    internal SKColorFilter CreateFilter(SKColorFilter before)
    {
        var range = new Color(Light.R - Dark.R, Light.G - Dark.G, Light.B - Dark.B);
        using var toneFilter = SKColorFilter.CreateColorMatrix(
            [.. CreateRow(range.R, Dark.R), .. CreateRow(range.G, Dark.G), .. CreateRow(range.B, Dark.B), 0, 0, 0, 1, 0]);
        return SKColorFilter.CreateCompose(toneFilter, before);
    }

    private static float[] CreateRow(float range, float dark) => [range * Red, range * Green, range * Blue, 0, dark];
}
