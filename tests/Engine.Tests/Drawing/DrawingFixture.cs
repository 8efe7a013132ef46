using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using SkiaSharp;

namespace Engine.Tests.Drawing;

/// <summary>A game with a camera, on a screen with 20 pixels to a world unit, whose drawn colours a test can read.</summary>
internal sealed class DrawingFixture : IDisposable
{
    public static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1), Background = new(1, 1, 1);

    private SKBitmap? drawn;

    public DrawingFixture()
    {
        Camera = new SceneObject("Camera") { Position = new Vector3(0, 0, -10) }.Add<Camera>(camera => camera.Background = Background);
        Game.RunFrame();
    }

    public HeadlessGame Game { get; } = new(options: new GameOptions { Size = new Vector2(400, 200) });

    public Camera Camera { get; }

    /// <summary>Makes a picture of one colour; 100 picture units are a world unit.</summary>
    public static Picture MakePicture(Color color, int width = 100, int height = 100) =>
        Picture.FromPixels(width, height, Enumerable.Repeat(color.ToPixel(), width * height).ToArray());

    /// <summary>Adds a square to the world, by default 2 units wide.</summary>
    public static Sprite AddSquare(
        Color color, float x = 0, float y = 0, float z = 0, string layer = "", int order = 0, SceneObject? on = null, int width = 200)
    {
        var thing = new SceneObject("Square", on) { Position = new Vector3(x, y, z) };
        return thing.Add<Sprite>(sprite =>
        {
            sprite.Picture = MakePicture(color, width, width);
            sprite.Layer = layer;
            sprite.Order = order;
        });
    }

    /// <summary>Adds a picture to the world, by default in its own size.</summary>
    public static Sprite AddSprite(Picture picture, Vector2? size = null, float x = 0, float y = 0) =>
        new SceneObject("Sprite") { Position = new Vector3(x, y, 0) }.Add<Sprite>(sprite =>
        {
            sprite.Picture = picture;
            sprite.Size = size;
        });

    /// <summary>Adds an image of the given size, in interface units, to the middle of a new canvas.</summary>
    public static Image AddImage(Picture picture, Vector2 size)
    {
        var node = new SceneObject("Image", new SceneObject("Canvas").Add<Canvas>().Object);
        Frame.Of(node).Place("middle", default, size);
        return node.Add<Image>(image => image.Picture = picture);
    }

    /// <summary>Draws the current state of the world.</summary>
    public SKBitmap Draw()
    {
        drawn?.Dispose();
        return drawn = Game.TakePicture();
    }

    /// <summary>Returns the colour last drawn at a point of the world.</summary>
    public Color ColorAt(float x, float y)
    {
        var pixel = Camera.WorldToScreen(new Vector2(x, y));
        var color = drawn!.GetPixel((int)pixel.X, drawn.Height - 1 - (int)pixel.Y);
        return new Pixel(color.Red, color.Green, color.Blue, color.Alpha).ToColor();
    }

    public static void AssertColor(Color expected, Color actual, int tolerance = 3)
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
