using System.Numerics;

namespace Engine.Platform;

/// <summary>
/// The part of a window that shows the game: all of it, unless the window is narrower or wider than places are designed for.
/// </summary>
/// <param name="Corner">The upper left corner, in pixels from that of the window.</param>
/// <param name="Size">The size in whole pixels.</param>
internal readonly record struct PlayArea(Vector2 Corner, Vector2 Size)
{
    private const float MinAspectRatio = 4f / 3;
    private const float MaxAspectRatio = 2.4f;

    /// <summary>Returns the largest area that fits into a window, centred.</summary>
    public static PlayArea Within(Vector2 window)
    {
        var aspect = Math.Clamp(window.X / window.Y, MinAspectRatio, MaxAspectRatio);
        var size = new Vector2(MathF.Round(Math.Min(window.X, window.Y * aspect)), MathF.Round(Math.Min(window.Y, window.X / aspect)));
        return new PlayArea(new Vector2(MathF.Floor((window.X - size.X) / 2), MathF.Floor((window.Y - size.Y) / 2)),
            Vector2.Max(size, Vector2.One));
    }

    /// <summary>
    /// Converts a pixel counted from the window's upper left corner to one counted from the area's lower left corner, as in the game.
    /// </summary>
    public Vector2 FromWindow(Vector2 pixel) => new(pixel.X - Corner.X, Corner.Y + Size.Y - pixel.Y);
}
