using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A picture as one of many tiles: its neighbours show in the pixel around it, so that no seam is seen at any size.</summary>
internal sealed class Tile(IArt picture) : IArt
{
    public TextureSet Textures { get; } = new();

    public Vector2 Extent => picture.Extent;

    public float FinestDensity => picture.FinestDensity;

    public bool IsQuick => picture.IsQuick;

    public void Paint(SKCanvas canvas)
    {
        using var recorder = new SKPictureRecorder();
        picture.Paint(recorder.BeginRecording(SKRect.Create(-1, -1, Extent.X + 2, Extent.Y + 2)));
        using var shapes = recorder.EndRecording();
        for (var row = -1; row <= 1; row++)
            for (var column = -1; column <= 1; column++) canvas.DrawPicture(shapes, column * Extent.X, row * Extent.Y);
    }
}
