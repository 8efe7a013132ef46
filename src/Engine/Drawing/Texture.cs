using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A picture as dots, in one size, with a pixel of air all around it.</summary>
/// <param name="reach">The greatest wish that it serves, as a part of its density.</param>
internal sealed class Texture(SKImage image, float density, float reach)
{
    /// <summary>The game looks the same whether a texture is drawn at three quarters of its size or at five quarters.</summary>
    private const float Smallest = 0.75f;

    public const float Largest = 1.3f;

    public SKImage Image { get; set; } = image;

    /// <summary>Pixels a unit of the picture.</summary>
    public float Density { get; } = density;

    public long LastFrame { get; set; }

    public long Bytes => (long)Image.Width * Image.Height * 4;

    public bool Suits(float wish) => wish >= Density * Smallest && wish <= Density * reach;
}
