using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A picture as one of many tiles. The pixel around it shows its neighbours, so that no seam is visible at any size.</summary>
/// <param name="isInOnlyRow">
/// Whether there are no tiles above and below. The pixels around it then show its own mirror image. The bright top of another tile would
/// be visible as a line below a dark lower edge, such as that of a skirting board.
/// </param>
internal sealed class Tile(ITextureSource picture, bool isInOnlyRow) : ITextureSource
{
    public TextureSet Textures { get; } = new();

    public Vector2 Extent => picture.Extent;

    public float MaxDensity => picture.MaxDensity;

    /// <summary>The first texture of a photo is drawn at once, because a wall must never be missing while the photo is read.</summary>
    public bool IsDrawnAtOnce => picture.IsDrawnAtOnce || (picture.IsDrawnOnDemand && Textures.IsEmpty);

    public void Paint(SKCanvas canvas)
    {
        using var recorder = new SKPictureRecorder();
        picture.Paint(recorder.BeginRecording(SKRect.Create(-1, -1, Extent.X + 2, Extent.Y + 2)));
        using var shapes = recorder.EndRecording();
        foreach (var row in (ReadOnlySpan<int>)[-1, 1, 0])
        {
            var before = canvas.Save();
            // The mirror image overlaps the tile by one unit, so that there is no gap between them.
            canvas.Translate(0, row * (isInOnlyRow ? Extent.Y - 1 : Extent.Y));
            if (isInOnlyRow && row != 0) canvas.Scale(1, -1, 0, Extent.Y / 2);
            for (var column = -1; column <= 1; column++) canvas.DrawPicture(shapes, column * Extent.X, 0);
            canvas.RestoreToCount(before);
        }
    }
}
