using System.Numerics;
using Engine.Drawing;
using SkiaSharp;

namespace Benchmarks.Drawing;

/// <summary>Toys and food scattered over the screen, the same way in each run.</summary>
public static class SampleItems
{
    public static readonly string[] Names =
    [
        "apple", "ball", "banana", "blocks", "book", "bread", "cake", "car", "carrot", "cheese", "cup", "duck", "milk", "teapot", "teddy"
    ];

    public static PicturePack OpenPack() => PicturePack.Open(Path.GetDirectoryName(Repository.Find("content/art"))!);

    public static IEnumerable<(string Name, Vector2 Position, float Angle)> Scatter(int count)
    {
        var random = new Random(7);
        for (var i = 0; i < count; i++)
        {
            yield return (
                $"room/things/{Names[i % Names.Length]}", new Vector2(random.NextSingle() * 16 - 8, random.NextSingle() * 9 - 4.5f),
                random.NextSingle() < 0.5f ? 0 : random.NextSingle() * 60 - 30);
        }
    }

    /// <summary>
    /// Renders a texture as the engine does: with a transparent border of one pixel, and at a higher resolution than the screen's.
    /// </summary>
    public static SKImage Rasterize(VectorPicture picture, float density)
    {
        using var shapes = picture.Open();
        using var surface = SKSurface.Create(new SKImageInfo(
            (int)MathF.Ceiling(picture.Size.Width * density) + 2, (int)MathF.Ceiling(picture.Size.Height * density) + 2,
            SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Translate(1, 1);
        surface.Canvas.Scale(density);
        surface.Canvas.DrawPicture(shapes);
        return surface.Snapshot();
    }
}
