using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Draws the frame: what the cameras see, in its order, on OpenGL or on the CPU.</summary>
public static class Renderer
{
    private static Stage? stage;

    /// <summary>Whether a frame waits until every picture is there, as screenshots do. Otherwise what comes late appears a frame later.</summary>
    public static bool WaitsForPictures { get; set; }

    /// <summary>How much memory pictures may take in the sizes that the screen needs; then those go that were not seen for long. A place takes a quarter of it.</summary>
    public static long TextureLimit { get; set; } = 192 << 20;

    /// <summary>How much they take now.</summary>
    public static long TextureBytes => stage?.TextureBytes ?? 0;

    /// <summary>Whether the last frame left out pictures that are still being drawn.</summary>
    public static bool LacksPictures => stage is { LacksPictures: true };

    /// <summary>All that can be seen now, from back to front.</summary>
    internal static IReadOnlyList<Drawable> DrawingOrder
    {
        get
        {
            var order = Stage.Order;
            order.Update();
            return order.Drawables;
        }
    }

    internal static Stage Stage => stage ??= new Stage(null);

    /// <summary>Draws a frame as large as <see cref="Screen.Size"/>, its top left where the canvas has it now.</summary>
    /// <param name="context">The OpenGL context that the canvas belongs to; none on the CPU.</param>
    public static void Render(SKCanvas canvas, GRContext? context = null)
    {
        if (stage?.Context != context) Release();
        stage ??= new Stage(context);
        stage.DrawScreen(canvas, WaitsForPictures || context is null);
    }

    /// <summary>Gives back all memory on the graphics card; call it before the context goes.</summary>
    public static void Release()
    {
        stage?.Dispose();
        stage = null;
    }
}
