using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>The window that shows the game.</summary>
internal sealed unsafe class GameWindow : IDisposable
{
    private const float ShareOfScreen = 2 / 3f; // gives 1280x720 on a screen of 1920x1080
    private const float ShareOfSmallScreen = 0.9f; // leaves space for the title bar, and as much below
    private const float MinFreeShare = 0.5f; // less can't be right: with several screens, some desktops report the free area of another one
    private const SDL_WindowFlags DefaultFlags =
        SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
    private static readonly SKColor Border = new(0x3B, 0x2A, 0x4A);
    private static readonly Vector2 MinSize = new(320, 240);

    private readonly WindowSurface surface;
    private readonly Action<SKCanvas> paint; // stored, so that frames don't allocate it
    private SDL_Window* window;
    private string title;
    private bool isTyping;

    /// <param name="size">The size, or null for one that suits the screen.</param>
    /// <exception cref="PlatformNotSupportedException">There is no display.</exception>
    public GameWindow(string title, Vector2? size)
    {
        this.title = title;
        paint = Paint;
        SDL_SetAppMetadata(title, null, title); // the last argument is the name on the desktop, which would be "dotnet" otherwise
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"); // otherwise the screen would stay on and the machine awake, even while paused
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // otherwise each touch would be reported as a mouse event, too
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"); // a pen is already reported as a mouse, and would count as two fingers otherwise
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new PlatformNotSupportedException($"there is no display to play on ({SDL_GetError()})");
        OpenGlSurface.RequestStencil();
        surface = Open(size ?? FindSize());
        DisplayConnection.Watch(window);
        SDL_SetWindowMinimumSize(window, (int)MinSize.X, (int)MinSize.Y);
        Measure();
    }

    /// <summary>The part of the window that shows the game.</summary>
    public PlayArea Area { get; private set; }

    public SDL_Window* Handle => window;

    /// <summary>Whether the window receives keyboard input.</summary>
    public bool HasFocus => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS) != 0;

    /// <summary>Whether the window is minimised or hidden.</summary>
    public bool IsHidden => (SDL_GetWindowFlags(window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) != 0;

    public void Draw() => surface.Show(paint);

    /// <summary>Saves a screenshot as a PNG file.</summary>
    public void SavePicture(string path)
    {
        Renderer.WaitsForPictures = true;
        using var image = surface.DrawToImage(paint);
        Renderer.WaitsForPictures = false;
        if (image is null) return;
        using var gameImage = image.Subset(SKRectI.Create((int)Area.Corner.X, (int)Area.Corner.Y, (int)Area.Size.X, (int)Area.Size.Y));
        using var picture = SKBitmap.FromImage(gameImage);
        PictureFile.Save(picture, path);
    }

    public void BringToFront()
    {
        if (IsHidden) SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
    }

    public void ToggleFullScreen() =>
        SDL_SetWindowFullscreen(window, (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) == 0);

    /// <summary>Adapts to the window's size and density, and updates its title and text input. Call it once a frame.</summary>
    public void Update()
    {
        Measure();
        if (title != Host.Title) SDL_SetWindowTitle(window, title = Host.Title);
        if (isTyping != TextInput.IsActive) SetTyping(TextInput.IsActive);
    }

    /// <summary>Converts a position in an SDL event to the game's pixels.</summary>
    public Vector2 ToPixel(float x, float y) => Area.FromWindow(new Vector2(x, y) * SDL_GetWindowPixelDensity(window));

    public void SetIcon(SKBitmap icon)
    {
        var picture = SDL_CreateSurfaceFrom(icon.Width, icon.Height, SDL_PIXELFORMAT_RGBA32, icon.GetPixels(), icon.RowBytes);
        SDL_SetWindowIcon(window, picture);
        SDL_DestroySurface(picture);
    }

    /// <summary>Waits as precisely as the system can.</summary>
    public static void Sleep(double seconds) => SDL_DelayPrecise((ulong)(seconds * 1e9));

    public void Dispose()
    {
        Renderer.Release();
        surface.Dispose();
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    private static Vector2 FindSize()
    {
        SDL_Rect screen;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &screen)) return GameOptions.DefaultSize;
        var available = Math.Min(screen.w / GameOptions.DefaultSize.X, screen.h / GameOptions.DefaultSize.Y);
        if (available < MinFreeShare) return GameOptions.DefaultSize;
        return Vector2.Round(GameOptions.DefaultSize * Math.Max(available * ShareOfScreen, Math.Min(available * ShareOfSmallScreen, 1)));
    }

    /// <summary>Opens the window, and returns the fastest way to draw that the machine has.</summary>
    private WindowSurface Open(Vector2 size)
    {
        if (TryOpen(size, DefaultFlags) && OpenGlSurface.Create(window) is { } openGl)
        {
            if (!openGl.IsSoftware || SDL_GetWindowPixelDensity(window) <= 1) return openGl;
            // Without a graphics card, the time to draw depends on the number of pixels: a coarser window is faster.
            openGl.Dispose();
            SDL_DestroyWindow(window);
            if (TryOpen(size, DefaultFlags & ~SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY)
                && OpenGlSurface.Create(window) is { } coarseOpenGl)
                return coarseOpenGl;
        }
        Log.Warning($"GameWindow: there is no OpenGL, so the game may run slowly ({SDL_GetError()})");
        if (window != null) SDL_DestroyWindow(window);
        if (!TryOpen(size, SDL_WindowFlags.SDL_WINDOW_RESIZABLE))
            throw new PlatformNotSupportedException($"no window can be opened ({SDL_GetError()})");
        return new ProcessorSurface(window);
    }

    private bool TryOpen(Vector2 size, SDL_WindowFlags flags)
    {
        window = SDL_CreateWindow(title, (int)size.X, (int)size.Y, flags);
        return window != null;
    }

    private void Measure()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        if (width <= 0 || height <= 0) return;
        Area = PlayArea.Within(new Vector2(width, height));
        Screen.Size = Area.Size;
        Screen.Dpi = 96 * SDL_GetWindowDisplayScale(window);
    }

    private void Paint(SKCanvas canvas)
    {
        canvas.Save();
        canvas.ResetMatrix();
        if (Area.Corner != default) canvas.Clear(Border);
        canvas.ClipRect(SKRect.Create(Area.Corner.X, Area.Corner.Y, Area.Size.X, Area.Size.Y));
        canvas.Translate(Area.Corner.X, Area.Corner.Y);
        Renderer.Render(canvas, surface.Context);
        canvas.Restore();
    }

    private void SetTyping(bool isWanted)
    {
        isTyping = isWanted;
        if (!isWanted)
        {
            SDL_StopTextInput(window);
            return;
        }
        var (corner, size) = TextInput.Field;
        var density = SDL_GetWindowPixelDensity(window);
        var upperLeft = Area.Corner + new Vector2(corner.X, Area.Size.Y - corner.Y - size.Y);
        var field = new SDL_Rect
        {
            x = (int)(upperLeft.X / density), y = (int)(upperLeft.Y / density),
            w = (int)(size.X / density), h = (int)(size.Y / density)
        };
        SDL_SetTextInputArea(window, &field, 0);
        SDL_StartTextInput(window);
    }
}
