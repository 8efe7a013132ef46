using Engine.Input;
using Engine.Objects;
using Engine.Storage;

namespace Engine.Platform;

/// <summary>Pauses, resumes and ends the game.</summary>
public static class Host
{
    /// <summary>
    /// Raised when the player switches to another window. No frames run until <see cref="Resumed"/>, so the game should save now.
    /// </summary>
    public static event Action? Paused;

    public static event Action? Resumed;

    /// <summary>Raised before the game ends. Its window is still open, and saving may take as long as necessary.</summary>
    public static event Action? Quitting;

    public static bool IsPaused { get; private set; }

    /// <summary>Whether the game ends after this frame.</summary>
    public static bool IsQuitting { get; private set; }

    /// <summary>The title of the window.</summary>
    public static string Title { get; set; } = "";

    public static void Quit() => IsQuitting = true;

    internal static void Pause()
    {
        if (IsPaused) return;
        IsPaused = true;
        Pointer.CancelAll();
        Paused.Raise();
        RetryingFile.ResetBackoff();
        DataFolder.Flush();
    }

    internal static void Resume()
    {
        if (!IsPaused) return;
        IsPaused = false;
        Resumed.Raise();
    }

    internal static void SaveBeforeQuitting()
    {
        Quitting.Raise();
        RetryingFile.ResetBackoff();
        DataFolder.Flush();
    }
}
