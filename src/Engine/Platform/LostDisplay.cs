using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>
/// When the screen's server ends, the libraries that talk to it end the game on the spot, or wait for ever. This is the last moment to save.
/// X11 says when that happens, Wayland has to be asked; other systems let the game quit in peace.
/// </summary>
internal static unsafe partial class LostDisplay
{
    private static bool isSavingAlready;
    private static int? wayland; // the file through which the game talks to it

    /// <summary>To be called once the window is open: until then there is no connection to lose.</summary>
    public static void Watch(SDL_Window* window)
    {
        if (!OperatingSystem.IsLinux()) return;
        if (NativeLibrary.TryLoad("libX11.so.6", out var library) && NativeLibrary.TryGetExport(library, "XSetIOErrorHandler", out var set))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, int>, nint>)set)(&TakeNotice);
        var display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WAYLAND_DISPLAY_POINTER, 0);
        if (display != 0) wayland = GetFile(display);
    }

    /// <summary>To be called right before events are read and pictures are shown: under Wayland neither comes back from a server that is gone.</summary>
    public static void Look()
    {
        if (wayland is not { } file) return;
        var question = stackalloc int[] { file, 0 }; // about no events, so that only the end of the file is one
        if (Poll(question, 1, 0) > 0) SaveAtOnce();
    }

    /// <summary>Comes on the game's own thread, between two frames or while one is drawn. There is no way back: the game ends with it.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int TakeNotice(nint _)
    {
        SaveAtOnce();
        return 0;
    }

    private static void SaveAtOnce()
    {
        if (!isSavingAlready)
        {
            isSavingAlready = true;
            Log.Warning("Window: the screen is gone, the game saves and ends");
            Host.Quit();
            Host.SayGoodbye();
        }
        Environment.Exit(1);
    }

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_fd")]
    private static partial int GetFile(nint display);

    [LibraryImport("libc", EntryPoint = "poll")]
    private static partial int Poll(int* questions, nuint count, int milliseconds);
}
