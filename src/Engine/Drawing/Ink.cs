using SkiaSharp;

namespace Engine.Drawing;

/// <summary>What pictures can be printed in: black becomes its dark tone, white its light one, and everything between goes by its brightness.</summary>
public readonly record struct Ink(Color Dark, Color Light)
{
    private const float Red = 0.3f, Green = 0.59f, Blue = 0.11f; // their share in brightness

    /// <summary>Prints what another filter has made of a picture.</summary>
    internal SKColorFilter Over(SKColorFilter before)
    {
        var (dark, range) = (Dark, new Color(Light.R - Dark.R, Light.G - Dark.G, Light.B - Dark.B));
        using var print = SKColorFilter.CreateColorMatrix([.. Row(range.R, dark.R), .. Row(range.G, dark.G), .. Row(range.B, dark.B), 0, 0, 0, 1, 0]);
        return SKColorFilter.CreateCompose(print, before);
    }

    private static float[] Row(float range, float dark) => [range * Red, range * Green, range * Blue, 0, dark];
}
