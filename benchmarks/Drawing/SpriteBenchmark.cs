/*
 * Sets up the same scattered items twice: as sprites in a scene, and as a list of textures with
 * finished matrices. Engine moves some sprites and lets the renderer draw the scene; PlainSkia
 * walks through the list and is the baseline. Both draw on the same surface, so the difference is
 * the engine's own cost. The comparison only holds while size, resolution and position agree on
 * both sides, which GetMatrix and the constants ensure for the plain loop.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using SkiaSharp;

namespace Benchmarks.Drawing;

/// <summary>
/// Draws a frame of many sprites at 1280x720, a tenth of them moving, and
/// compares it with a plain loop that draws the same textures with Skia.
/// </summary>
[MemoryDiagnoser]
[Config(typeof(WithoutAvx))]
public class SpriteBenchmark
{
    /// <summary>
    /// A scene unit is 72 pixels on the screen and 100 units of a picture, hence 0.72.
    /// </summary>
    private const float PixelsPerUnit = 0.72f; // of a picture
    /// <summary>
    /// Textures are rasterized at 0.72 * 1.5 = 1.08 pixels per picture unit, and GetMatrix scales
    /// them down again.
    /// </summary>
    private const float Oversampling = 1.5f;

    private readonly List<(SKImage Image, SKMatrix Matrix)> plainImages = [];
    private readonly List<SceneObject> moving = [];
    private SKSurface surface = null!;
    private HeadlessGame game = null!;
    private int frame;

    [Params(150, 1000)]
    public int Sprites { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        surface = SKSurface.Create(new SKImageInfo(1280, 720, SKColorType.Rgba8888, SKAlphaType.Premul));
        game = new HeadlessGame();
        var pack = SampleItems.OpenPack();
        new SceneObject("Camera") { Position = new Vector3(0, 0, -10) }.Add<Camera>();
        var pictures = new Dictionary<string, (Picture Picture, SKImage Image)>();
        foreach (var (name, position, angle) in SampleItems.Scatter(Sprites))
        {
            // Items with the same name share one picture and one texture, as there are only 15
            // names for up to 1,000 items.
            if (!pictures.TryGetValue(name, out var known))
            {
                var image = SampleItems.Rasterize(pack.Find(name)!, PixelsPerUnit * Oversampling);
                pictures[name] = known = (Picture.FromPack(pack, name), image);
            }
            var item = new SceneObject(name) { Position = new Vector3(position, 0), LocalAngle = angle };
            item.Add<Sprite>(sprite => sprite.Picture = known.Picture);
            // The count is still the index of this item here, so items 0, 10, 20 and so on move:
            // 15 of 150.
            if (plainImages.Count % 10 == 0) moving.Add(item);
            // A picture of 100 by 100 gives a texture of 110 by 110 with its border. The middle of
            // its lower edge is at pixel (55, 109), which the matrix maps to the item's place on
            // the screen.
            plainImages.Add((known.Image, GetMatrix(known.Picture.Size, position, angle)));
        }
        // Draws once outside the measurement, so that work needed only for the first frame isn't
        // counted.
        Renderer.Render(surface.Canvas);
    }

    [Benchmark(Baseline = true)]
    public void PlainSkia()
    {
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.Beige);
        foreach (var (image, matrix) in plainImages)
        {
            // Replaces the previous matrix instead of adding to it, so no save and restore is
            // needed.
            canvas.SetMatrix(matrix);
            canvas.DrawImage(image, 0, 0, new SKSamplingOptions(SKFilterMode.Linear));
        }
    }

    [Benchmark]
    public void Engine()
    {
        frame++;
        // The step changes its sign each frame, so sprites are moved every time but don't drift
        // away over many frames.
        foreach (var item in moving) item.LocalPosition += new Vector3(frame % 2 == 0 ? 0.01f : -0.01f, 0, 0);
        Renderer.Render(surface.Canvas);
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        game.Dispose();
        surface.Dispose();
    }

    /// <summary>
    /// Returns the transformation from texture pixels to screen pixels. A sprite's position is the middle of its lower edge.
    /// </summary>
    private static SKMatrix GetMatrix(Vector2 size, Vector2 position, float angle) =>
        SKMatrix.CreateTranslation(640 + position.X * 72, 360 - position.Y * 72)
            .PreConcat(SKMatrix.CreateRotationDegrees(-angle))
            .PreConcat(SKMatrix.CreateScale(1 / Oversampling, 1 / Oversampling))
            .PreConcat(SKMatrix.CreateTranslation(
                -size.X / 2 * PixelsPerUnit * Oversampling - 1, -size.Y * PixelsPerUnit * Oversampling - 1));
}
