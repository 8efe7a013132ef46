using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>The surface that the content of a window is drawn on.</summary>
internal abstract unsafe class WindowSurface(SDL_Window* window) : IDisposable
{
    /// <summary>The context of the graphics card; null if the processor draws.</summary>
    public virtual GRContext? Context => null;

    public int Width { get; private set; }

    public int Height { get; private set; }

    protected SDL_Window* Window { get; } = window;

    protected SKSurface? Surface { get; set; }

    /// <summary>Draws a frame and shows it.</summary>
    public void Show(Action<SKCanvas> draw)
    {
        if (!Prepare()) return;
        draw(Surface!.Canvas);
        Present();
    }

    /// <summary>Draws a frame and returns it instead of showing it.</summary>
    public SKImage? DrawToImage(Action<SKCanvas> draw)
    {
        if (!Prepare()) return null;
        draw(Surface!.Canvas);
        return Surface.Snapshot().ToRasterImage(true);
    }

    public virtual void Dispose() => Surface?.Dispose();

    /// <summary>Creates a surface for the window's new size, or returns null if that fails.</summary>
    protected abstract SKSurface? CreateSurface(int width, int height);

    protected abstract void Present();

    /// <summary>Adapts the surface to the window's size. Returns false if there is nothing to draw on.</summary>
    private bool Prepare()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(Window, &width, &height);
        if (Surface is not null && (width, height) == (Width, Height)) return true;
        Surface?.Dispose();
        Width = width;
        Height = height;
        Surface = width > 0 && height > 0 ? CreateSurface(width, height) : null;
        return Surface is not null;
    }
}
