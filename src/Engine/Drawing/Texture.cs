using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A picture as pixels in one size, with a border of one pixel.</summary>
/// <param name="maxScale">The greatest density for which it may be used, as a factor of its own.</param>
internal sealed class Texture(SKImage image, float density, float maxScale)
{
    // Between these two scales, a texture looks equally sharp.
    private const float MinScale = 0.75f;
    public const float MaxScale = 1.3f;

    public SKImage Image { get; set; } = image;

    /// <summary>The number of pixels per unit of the picture.</summary>
    public float Density { get; } = density;

    public long LastFrame { get; set; }

    public long Bytes => (long)Image.Width * Image.Height * 4;

    public bool IsSuitableFor(float neededDensity) => neededDensity >= Density * MinScale && neededDensity <= Density * maxScale;
}
