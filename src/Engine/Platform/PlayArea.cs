using System.Numerics;

namespace Engine.Platform;

/// <summary>The part of a window that the game is seen in: all of it, unless the window is narrower or wider than any place was made for.</summary>
/// <param name="Corner">In pixels from the window's upper left.</param>
/// <param name="Size">In whole pixels.</param>
internal readonly record struct PlayArea(Vector2 Corner, Vector2 Size)
{
    private const float Narrowest = 4f / 3;
    private const float Widest = 2.4f;

    /// <summary>The largest one in the middle of a window.</summary>
    public static PlayArea Within(Vector2 window)
    {
        var aspect = Math.Clamp(window.X / window.Y, Narrowest, Widest);
        var size = new Vector2(MathF.Round(Math.Min(window.X, window.Y * aspect)), MathF.Round(Math.Min(window.Y, window.X / aspect)));
        return new PlayArea(new Vector2(MathF.Floor((window.X - size.X) / 2), MathF.Floor((window.Y - size.Y) / 2)), Vector2.Max(size, Vector2.One));
    }

    /// <summary>From the window's upper left to the area's lower left, where the game counts from.</summary>
    public Vector2 FromWindow(Vector2 pixel) => new(pixel.X - Corner.X, Corner.Y + Size.Y - pixel.Y);
}
