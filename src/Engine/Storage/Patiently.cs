namespace Engine.Storage;

/// <summary>
/// Moves and deletes files. Windows refuses that while another program has them open, but one that looks at each new file for viruses is done in a moment.
/// While the game waits it stands still: after a wait in vain there is no other for minutes, unless nobody is playing.
/// </summary>
internal static class Patiently
{
    private const int LongestWait = 1000; // milliseconds, as all here
    private const int LongestWaitForFolder = 30_000;
    private const int TimeBetweenLooks = 10;
    private const int TimeBetweenWaitsInVain = 5 * 60_000;

    private static long nextWait;

    public static void Move(string path, string newPath, bool overwrite = false) => Do(() => File.Move(path, newPath, overwrite));

    public static void Delete(string path) => Do(() => File.Delete(path));

    /// <summary>Deletes a folder with all that is in it.</summary>
    public static void DeleteFolder(string path) => Do(() => Directory.Delete(path, recursive: true));

    /// <summary>Not for the game's own thread: all that was just written there has to be looked at first.</summary>
    public static void MoveFolder(string path, string newPath) => Do(() => Directory.Move(path, newPath), Environment.TickCount64 + LongestWaitForFolder);

    /// <summary>Nobody is playing at this moment, so the next wait disturbs nobody.</summary>
    public static void TakeHeart() => nextWait = 0;

    internal static void Do(Action change)
    {
        var now = Environment.TickCount64;
        var mayWait = now >= nextWait;
        try { Do(change, mayWait ? now + LongestWait : now); }
        catch (Exception failure) when (mayWait && IsHeld(failure))
        {
            nextWait = now + TimeBetweenWaitsInVain;
            throw;
        }
    }

    private static void Do(Action change, long end)
    {
        while (true)
        {
            try
            {
                change();
                return;
            }
            catch (Exception failure) when (IsHeld(failure) && Environment.TickCount64 < end) { Thread.Sleep(TimeBetweenLooks); }
        }
    }

    /// <summary>Where another program has a file open, Windows also speaks of a lack of rights, or of a folder that isn't empty.</summary>
    private static bool IsHeld(Exception failure) =>
        failure.HResult is unchecked((int)0x80070020) or unchecked((int)0x80070021) || (OperatingSystem.IsWindows() && failure.HResult is unchecked((int)0x80070005) or unchecked((int)0x80070091));
}
