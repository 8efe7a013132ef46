using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>Draws with the graphics card, through OpenGL.</summary>
internal sealed unsafe class OpenGlSurface : WindowSurface
{
    private const uint Rgba8 = 0x8058; // GL_RGBA8
    private const int Renderer = 0x1F01; // GL_RENDERER
    private const int StencilBits = 8; // Skia needs them for clipping

    private static readonly string[] SoftwareRenderers = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "GDI Generic", "Software"];

    private readonly SDL_GLContextState* gl;
    private readonly GRGlInterface functions;

    private OpenGlSurface(SDL_Window* window, SDL_GLContextState* gl, GRGlInterface functions, GRContext context) : base(window)
    {
        this.gl = gl;
        this.functions = functions;
        Context = context;
    }

    public override GRContext Context { get; }

    /// <summary>Whether the processor does the work of a missing graphics card, so that each pixel takes time.</summary>
    public bool IsSoftware { get; } = IsSoftwareRenderer();

    /// <summary>Sets the OpenGL options that a window needs. Call it before the window is opened.</summary>
    public static void RequestStencil() => SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, StencilBits);

    /// <summary>Creates the surface, or returns null if the machine has no OpenGL that Skia can use.</summary>
    public static OpenGlSurface? Create(SDL_Window* window)
    {
        var gl = SDL_GL_CreateContext(window);
        if (gl == null) return null;
        // Wayland prevents tearing itself, and SDL would wait forever for the next frame if the server ended meanwhile.
        SDL_GL_SetSwapInterval(SDL_GetCurrentVideoDriver() is "wayland" ? 0 : 1);
        // Under X11, SDL returns a stub for every name, even for "egl..." functions, and Skia crashes when it calls one.
        var hasEgl = SDL_GetCurrentVideoDriver() is not "x11";
        var functions = GRGlInterface.CreateOpenGl(name =>
            name.StartsWith("egl", StringComparison.Ordinal) && !hasEgl ? 0 : SDL_GL_GetProcAddress(name));
        if (functions is not null && GRContext.CreateGl(functions) is { } context) return new OpenGlSurface(window, gl, functions, context);
        functions?.Dispose();
        SDL_GL_DestroyContext(gl);
        return null;
    }

    public override void Dispose()
    {
        base.Dispose();
        Context.Dispose();
        functions.Dispose();
        SDL_GL_DestroyContext(gl);
    }

    protected override SKSurface? CreateSurface(int width, int height)
    {
        using var target = new GRBackendRenderTarget(width, height, 0, StencilBits, new GRGlFramebufferInfo(0, Rgba8));
        return SKSurface.Create(Context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    protected override void Present()
    {
        Context.Flush();
        DisplayConnection.Check();
        SDL_GL_SwapWindow(Window);
    }

    private static bool IsSoftwareRenderer()
    {
        var getString = (delegate* unmanaged<int, byte*>)SDL_GL_GetProcAddress("glGetString");
        var name = getString == null ? null : Marshal.PtrToStringUTF8((nint)getString(Renderer));
        return name is not null && SoftwareRenderers.Any(name.Contains);
    }
}
