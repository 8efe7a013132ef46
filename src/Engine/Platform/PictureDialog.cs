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
    private static readonly SDL_DialogFileFilter* Pictures = MakeFilter();

    private static volatile bool wasRefused;

    public bool IsAllowed => !wasRefused;

    public Load<string?> Choose()
    {
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        var folder = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
        var inside = folder.Length > 0 ? folder + Path.DirectorySeparatorChar : null; // without the separator it would only be selected
        SDL_ShowOpenFileDialog(&Answer, GCHandle.ToIntPtr(GCHandle.Alloc(answer)), window.Handle, Pictures, 1, inside, false);
        return Loads.Follow(answer.Task);
    }

    /// <summary>Closes an open dialog. On Linux it is a separate process, and would outlive the game.</summary>
    public static void CloseWithGame()
    {
        if (!OperatingSystem.IsLinux()) return;
        foreach (var dialog in Process.GetProcessesByName("zenity"))
        {
            using (dialog)
                if (ParentOf(dialog.Id) == Environment.ProcessId) dialog.Kill();
        }
    }

    private static int? ParentOf(int process)
    {
        try
        {
            return int.Parse(
                File.ReadLines($"/proc/{process}/status").First(static line => line.StartsWith("PPid:", StringComparison.Ordinal))[5..],
                CultureInfo.InvariantCulture);
        }
        catch (IOException) { return null; } // the process has just ended
    }

    private static SDL_DialogFileFilter* MakeFilter()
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
    private static void Answer(nint handle, byte** files, int filter)
    {
        var waiting = GCHandle.FromIntPtr(handle);
        var answer = (TaskCompletionSource<string?>)waiting.Target!;
        waiting.Free();
        wasRefused = files == null;
        if (wasRefused) Log.Warning($"PictureDialog: it can't be shown; Linux needs zenity for it, or a desktop portal ({SDL_GetError()})");
        answer.SetResult(files == null || *files == null ? null : Marshal.PtrToStringUTF8((nint)(*files)));
    }
}
