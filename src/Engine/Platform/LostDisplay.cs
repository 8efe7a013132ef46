using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>
/// When the screen's server ends, the library that talks to it ends the game on the spot. This is the last moment to save.
/// Only X11 does so; other systems let the game quit in peace.
/// </summary>
internal static unsafe class LostDisplay
{
    private static bool isSavingAlready;

    /// <summary>To be called once the window is open: until then there is no connection to lose.</summary>
    public static void Watch()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libX11.so.6", out var library) && NativeLibrary.TryGetExport(library, "XSetIOErrorHandler", out var set))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, int>, nint>)set)(&SaveAtOnce);
    }

    /// <summary>Comes on the game's own thread, between two frames or while one is drawn. There is no way back: the game ends with it.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int SaveAtOnce(nint _)
    {
        if (!isSavingAlready)
        {
            isSavingAlready = true;
            Log.Warning("Window: the screen is gone, the game saves and ends");
            Host.Quit();
            Host.SayGoodbye();
        }
        Environment.Exit(1);
        return 0;
    }
}
