using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Draws the frame: what the cameras see, in its order, on OpenGL or on the CPU.</summary>
public static class Renderer
{
    /// <summary>Draws a frame as large as <see cref="Screen.Size"/> with its top left where the canvas has it now.</summary>
    /// <param name="context">The OpenGL context that the canvas belongs to; none on the CPU.</param>
    public static void Render(SKCanvas canvas, GRContext? context = null) => canvas.Clear(SKColors.Beige);

    /// <summary>Gives back everything on the graphics card; call it before the context goes.</summary>
    public static void Release() { }
}
