using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Objects;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>The system's own dialog for choosing a picture.</summary>
internal sealed unsafe class PictureDialog(GameWindow window) : IPictureChooser
{
    // Never freed, because the system reads it while the dialog is open.
    private static readonly SDL_DialogFileFilter* PictureFilter = CreateFilter();

    private static volatile bool wasRefused;

    public bool IsAllowed => !wasRefused;

    public Load<string?> Choose()
    {
        var completion = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        var folder = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
        // Without a separator at its end, the folder would only be selected, not opened.
        var startFolder = folder.Length > 0 ? folder + Path.DirectorySeparatorChar : null;
        var handle = GCHandle.ToIntPtr(GCHandle.Alloc(completion));
        SDL_ShowOpenFileDialog(&OnClosed, handle, window.Handle, PictureFilter, 1, startFolder, false);
        return Loads.Follow(completion.Task);
    }

    /// <summary>Closes an open dialog. On Linux it is a separate process, and would outlive the game.</summary>
    public static void CloseWithGame()
    {
        if (!OperatingSystem.IsLinux()) return;
        foreach (var dialog in Process.GetProcessesByName("zenity"))
        {
            using (dialog)
                if (FindParent(dialog.Id) == Environment.ProcessId) dialog.Kill();
        }
    }

    private static int? FindParent(int process)
    {
        try
        {
            return int.Parse(
                File.ReadLines($"/proc/{process}/status").First(static line => line.StartsWith("PPid:", StringComparison.Ordinal))[5..],
                CultureInfo.InvariantCulture);
        }
        catch (IOException) { return null; } // the process has just ended
    }

    private static SDL_DialogFileFilter* CreateFilter()
    {
        var filter = (SDL_DialogFileFilter*)NativeMemory.Alloc((nuint)sizeof(SDL_DialogFileFilter));
        *filter = new SDL_DialogFileFilter
        {
            name = (byte*)Marshal.StringToCoTaskMemUTF8("Pictures"),
            pattern = (byte*)Marshal.StringToCoTaskMemUTF8("png;jpg;jpeg;webp;gif;bmp")
        };
        return filter;
    }

    /// <summary>Called by SDL when the dialog is closed, on any thread.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnClosed(nint handle, byte** files, int filter)
    {
        var gcHandle = GCHandle.FromIntPtr(handle);
        var completion = (TaskCompletionSource<string?>)gcHandle.Target!;
        gcHandle.Free();
        wasRefused = files == null;
        if (wasRefused) Log.Warning($"PictureDialog: the dialog can't be shown; Linux needs zenity or a desktop portal ({SDL_GetError()})");
        completion.SetResult(files == null || *files == null ? null : Marshal.PtrToStringUTF8((nint)(*files)));
    }
}
