using System.Numerics;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Shows a part of the world on the screen, or draws it into a picture. While it is disabled, it only draws pictures.</summary>
public sealed class Camera : Component
{
    private const float DefaultSize = 5;

    /// <summary>The background while there is no camera.</summary>
    internal static readonly Color DefaultBackground = Color.Parse("#FFF4DF");

    private static Camera? main;

    [Setup] private float size = DefaultSize;
    [Setup] private Color background = DefaultBackground;
    [Setup] private int order;
    [Setup] private List<string> layers = [];

    /// <summary>The camera that shows the world: the first active one, even if its OnCreated hasn't been called yet.</summary>
    public static Camera? Main =>
        main is { IsActiveAndEnabled: true } ? main : main = Scenes.All<Camera>().Find(camera => camera.IsActiveAndEnabled);

    /// <summary>
    /// The screens that cover the whole world. While there are any, only the front layer is drawn, which takes half the time.
    /// Captures still show everything.
    /// </summary>
    public static HoldCounter CoveringScreens { get; } = new();

    /// <summary>Half the height of the view, in world units.</summary>
    public float Size { get => size; set => size = value; }

    public Color Background { get => background; set => background = value; }

    /// <summary>The order in which several cameras draw. Only the first one draws its background.</summary>
    public int Order { get => order; set => order = value; }

    /// <summary>The layers that the camera shows; all if the list is empty.</summary>
    public List<string> Layers => layers;

    /// <summary>The part of the world that the camera shows.</summary>
    public Bounds View
    {
        get
        {
            var half = new Vector2(size * Screen.Aspect, size);
            var center = Object.Position.Flat();
            return new Bounds(center - half, center + half);
        }
    }

    public Vector2 ScreenToWorld(Vector2 pixel) => View.Min + pixel / Screen.Size * View.Size;

    public Vector2 WorldToScreen(Vector2 point) => (point - View.Min) / View.Size * Screen.Size;

    /// <summary>Draws what the camera sees into a new picture. The caller has to destroy it.</summary>
    /// <param name="area">The part of the world to draw; null for all that the camera shows.</param>
    /// <param name="withInterface">Whether to draw the interface too.</param>
    public Picture Capture(int width, int height, Bounds? area = null, bool withInterface = true)
    {
        var part = area ?? View;
        var oversampling = GetOversampling(height, part);
        var image = Draw(part, new Vector2(width, height) * oversampling, withInterface);
        return Picture.FromImage(oversampling > 1 ? Shrink(image, width, height) : image);
    }

    /// <summary>Prepares the pictures of a part of the world, so that capturing it soon doesn't have to wait for them.</summary>
    public static void PrepareCapture(int width, int height, Bounds area) =>
        Renderer.WorldRenderer.PrepareCapture(area, new Vector2(width, height) * GetOversampling(height, area));

    internal bool Shows(Drawable drawable) => layers.Count == 0 || layers.Contains(drawable.EffectiveLayer);

    /// <summary>
    /// Returns how much larger a small capture is drawn before it is scaled down. At the size of the screen it needs no new textures
    /// and looks smoother.
    /// </summary>
    private static float GetOversampling(int height, Bounds part)
    {
        var pixelsPerUnitOnScreen = Screen.Size.Y / (2 * DefaultSize);
        var pixelsPerUnit = height / part.Size.Y;
        return MathF.Max(1, MathF.Round(pixelsPerUnitOnScreen / pixelsPerUnit));
    }

    private SKImage Draw(Bounds part, Vector2 sizeInPixels, bool withInterface)
    {
        var imageInfo = new SKImageInfo((int)sizeInPixels.X, (int)sizeInPixels.Y, SKColorType.Rgba8888, SKAlphaType.Premul);
        var renderer = Renderer.WorldRenderer;
        using var surface = renderer.Context is { } context ? SKSurface.Create(context, true, imageInfo) : SKSurface.Create(imageInfo);
        renderer.DrawCapture(surface.Canvas, this, part, sizeInPixels, withInterface);
        return surface.Snapshot().MoveToMemory();
    }

    private static SKImage Shrink(SKImage drawn, int width, int height)
    {
        using var large = drawn;
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.DrawImage(large, SKRect.Create(width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return surface.Snapshot();
    }
}
