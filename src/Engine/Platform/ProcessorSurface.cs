/*
 * Skia draws into a bitmap in main memory, and Present copies that to the window's own surface,
 * converted to the pixel format found there.
 */
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>Draws with the processor, for machines without OpenGL.</summary>
internal sealed unsafe class ProcessorSurface(SDL_Window* window) : WindowSurface(window)
{
    protected override SKSurface? CreateSurface(int width, int height) =>
        SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));

    protected override void Present()
    {
        var target = SDL_GetWindowSurface(Window);
        using var source = Surface!.PeekPixels();
        if (target == null) return;
        // The smaller sizes keep the copy inside both buffers. On little-endian machines, Skia's
        // Bgra8888 has the byte order that SDL calls ARGB8888.
        SDL_ConvertPixels(
            Math.Min(Width, target->w), Math.Min(Height, target->h),
            SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, source.GetPixels(), source.RowBytes,
            target->format, target->pixels, target->pitch);
        SDL_UpdateWindowSurface(Window);
    }
}
