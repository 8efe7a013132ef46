using Engine.Input;
using Engine.Objects;
using Engine.Storage;

namespace Engine.Platform;

/// <summary>The life of the application, as the game sees it.</summary>
public static class Host
{
    /// <summary>The player turned away: another window, or none. The game stands still until <see cref="Resumed"/>; now is the time to save.</summary>
    public static event Action? Paused;

    public static event Action? Resumed;

    /// <summary>The last moment: the window still stands, and saving takes as long as it takes.</summary>
    public static event Action? Quitting;

    public static bool IsPaused { get; private set; }

    /// <summary>The game ends after this frame.</summary>
    public static bool IsQuitting { get; private set; }

    /// <summary>What stands on the window.</summary>
    public static string Title { get; set; } = "";

    public static void Quit() => IsQuitting = true;

    internal static void Pause()
    {
        if (IsPaused) return;
        IsPaused = true;
        Pointer.CancelAll();
        Paused.Raise();
        Patiently.TakeHeart();
        DataFolder.Flush();
    }

    internal static void Resume()
    {
        if (!IsPaused) return;
        IsPaused = false;
        Resumed.Raise();
    }

    internal static void SayGoodbye()
    {
        Quitting.Raise();
        Patiently.TakeHeart();
        DataFolder.Flush();
    }
}
