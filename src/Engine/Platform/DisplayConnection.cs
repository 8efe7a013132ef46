using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>
/// Saves the game when the connection to the X11 or Wayland server is lost, since their libraries then end the process or block forever.
/// X11 reports the loss, Wayland has to be asked; on other systems the game can quit as usual.
/// </summary>
internal static unsafe partial class DisplayConnection
{
    private static bool isSaving;
    private static int? waylandDescriptor; // null if the game doesn't use Wayland

    /// <summary>Starts watching the connection. Call it after the window was opened.</summary>
    public static void Watch(SDL_Window* window)
    {
        if (!OperatingSystem.IsLinux()) return;
        if (NativeLibrary.TryLoad("libX11.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "XSetIOErrorHandler", out var setHandler))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, int>, nint>)setHandler)(&OnConnectionLost);
        var display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WAYLAND_DISPLAY_POINTER, 0);
        if (display != 0) waylandDescriptor = GetFileDescriptor(display);
    }

    /// <summary>
    /// Saves and ends the game if the Wayland server is gone.
    /// Call it before each operation that would block then: reading events and showing a frame.
    /// </summary>
    public static void Check()
    {
        if (waylandDescriptor is not { } file) return;
        var request = stackalloc int[] { file, 0 }; // asks for no events, so that only the end of the connection is reported
        if (Poll(request, 1, 0) > 0) SaveAndExit();
    }

    /// <summary>Called by Xlib on the game thread, between two frames or while one is drawn. The process has to end here.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int OnConnectionLost(nint _)
    {
        SaveAndExit();
        return 0;
    }

    private static void SaveAndExit()
    {
        if (!isSaving)
        {
            isSaving = true;
            Log.Warning("DisplayConnection: the connection to the display server is lost; the game saves and quits");
            Host.Quit();
            Host.SaveBeforeQuitting();
        }
        Environment.Exit(1);
    }

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_fd")]
    private static partial int GetFileDescriptor(nint display);

    [LibraryImport("libc", EntryPoint = "poll")]
    private static partial int Poll(int* requests, nuint count, int milliseconds);
}
