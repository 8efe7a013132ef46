using System.Diagnostics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Draws each frame: everything that the cameras see, with OpenGL or on the CPU.</summary>
public static class Renderer
{
    private static WorldRenderer? worldRenderer;

    /// <summary>Whether a frame waits for all of its pictures, as screenshots do. Otherwise late ones appear in a later frame.</summary>
    public static bool WaitsForPictures { get; set; }

    /// <summary>
    /// The limit for the memory of all textures, in bytes. Beyond it, the textures that weren't drawn for longest are removed.
    /// A place needs about a quarter of it.
    /// </summary>
    public static long TextureLimit { get; set; } = 192 << 20;

    /// <summary>The memory that all textures take now, in bytes.</summary>
    public static long TextureBytes => worldRenderer?.TextureBytes ?? 0;

    /// <summary>Whether pictures are missing in the last frame because they are still being drawn.</summary>
    public static bool HasMissingPictures => worldRenderer is { HasMissingPictures: true };

    /// <summary>When the latest screen opened, as a timestamp of <see cref="Stopwatch"/>.</summary>
    internal static long ScreenStart { get; private set; }

    /// <summary>All visible drawables, from back to front.</summary>
    internal static IReadOnlyList<Drawable> DrawingOrder
    {
        get
        {
            var order = WorldRenderer.Order;
            order.Update();
            return order.Drawables;
        }
    }

    internal static WorldRenderer WorldRenderer => worldRenderer ??= new WorldRenderer(null);

    /// <summary>
    /// Lets the next frames wait longer for their pictures. Call it when a screen opens, or it appears in pieces on a slow computer.
    /// </summary>
    public static void WaitForScreen() => ScreenStart = Stopwatch.GetTimestamp();

    /// <summary>Draws a frame of <see cref="Screen.Size"/>. Its top left is at the canvas's present origin.</summary>
    /// <param name="context">The OpenGL context of the canvas; null on the CPU.</param>
    public static void Render(SKCanvas canvas, GRContext? context = null)
    {
        if (worldRenderer?.Context != context) Release();
        worldRenderer ??= new WorldRenderer(context);
        worldRenderer.DrawScreen(canvas, WaitsForPictures || context is null);
    }

    /// <summary>Frees all memory on the graphics card. Has to be called before the context is destroyed.</summary>
    public static void Release()
    {
        worldRenderer?.Dispose();
        worldRenderer = null;
    }
}
