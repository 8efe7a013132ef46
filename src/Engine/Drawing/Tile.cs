using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A picture as one of many tiles: its neighbours show in the pixel around it, so that no seam is seen at any size.</summary>
/// <param name="isInOnlyRow">No tiles lie above and below it: there it shows itself in a mirror. A skirting's foot is dark, and the bright top of another one would be seen as a line.</param>
internal sealed class Tile(IArt picture, bool isInOnlyRow) : IArt
{
    public TextureSet Textures { get; } = new();

    public Vector2 Extent => picture.Extent;

    public float FinestDensity => picture.FinestDensity;

    /// <summary>A wall is never missing, not even while its photo is read from the disk.</summary>
    public bool IsQuick => picture.IsQuick || (picture.IsOneOfMany && Textures.IsEmpty);

    public void Paint(SKCanvas canvas)
    {
        using var recorder = new SKPictureRecorder();
        picture.Paint(recorder.BeginRecording(SKRect.Create(-1, -1, Extent.X + 2, Extent.Y + 2)));
        using var shapes = recorder.EndRecording();
        foreach (var row in (ReadOnlySpan<int>)[-1, 1, 0])
        {
            var before = canvas.Save();
            canvas.Translate(0, row * (isInOnlyRow ? Extent.Y - 1 : Extent.Y)); // what is mirrored reaches a little under it, so that nothing shines through
            if (isInOnlyRow && row != 0) canvas.Scale(1, -1, 0, Extent.Y / 2);
            for (var column = -1; column <= 1; column++) canvas.DrawPicture(shapes, column * Extent.X, 0);
            canvas.RestoreToCount(before);
        }
    }
}
