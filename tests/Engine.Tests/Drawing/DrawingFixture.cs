using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using SkiaSharp;

namespace Engine.Tests.Drawing;

/// <summary>A game with a camera, on a screen with 20 pixels to a world unit, whose drawn colours a test can read.</summary>
internal sealed class DrawingFixture : IDisposable
{
    public static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1), Ground = new(1, 1, 1);

    private SKBitmap? drawn;

    public DrawingFixture()
    {
        Camera = new SceneObject("Camera") { Position = new Vector3(0, 0, -10) }.Add<Camera>(camera => camera.Background = Ground);
        Game.RunFrame();
    }

    public HeadlessGame Game { get; } = new(options: new GameOptions { Size = new Vector2(400, 200) });

    public Camera Camera { get; }

    /// <summary>Makes a picture of one colour; 100 picture units are a world unit.</summary>
    public static Picture Plain(Color color, int width = 100, int height = 100) =>
        Picture.FromPixels(width, height, Enumerable.Repeat(color.ToPixel(), width * height).ToArray());

    /// <summary>Adds a square to the world, by default 2 units wide.</summary>
    public static Sprite Square(
        Color color, float x = 0, float y = 0, float z = 0, string layer = "", int order = 0, SceneObject? on = null, int width = 200)
    {
        var thing = new SceneObject("Square", on) { Position = new Vector3(x, y, z) };
        return thing.Add<Sprite>(sprite => { sprite.Picture = Plain(color, width, width); sprite.Layer = layer; sprite.Order = order; });
    }

    /// <summary>Draws the current state of the world.</summary>
    public SKBitmap Draw()
    {
        drawn?.Dispose();
        return drawn = Game.TakePicture();
    }

    /// <summary>Returns the colour last drawn at a point of the world.</summary>
    public Color At(float x, float y)
    {
        var pixel = Camera.WorldToScreen(new Vector2(x, y));
        var color = drawn!.GetPixel((int)pixel.X, drawn.Height - 1 - (int)pixel.Y);
        return new Pixel(color.Red, color.Green, color.Blue, color.Alpha).ToColor();
    }

    public static void Same(Color expected, Color actual, int tolerance = 3)
    {
        var a = expected.ToPixel();
        var b = actual.ToPixel();
        var distance = Math.Max(Math.Abs(a.R - b.R), Math.Max(Math.Abs(a.G - b.G), Math.Abs(a.B - b.B)));
        Assert.True(distance <= tolerance, $"Expected {expected}, but it is {actual}");
    }

    public void Dispose()
    {
        drawn?.Dispose();
        Game.Dispose();
    }
}
