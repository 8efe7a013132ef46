namespace Engine.Storage;

/// <summary>
/// Moves and deletes files, and tries again for a moment while Windows refuses it because another program, such as a virus scanner,
/// has them open. The game is frozen meanwhile, so after an unsuccessful wait, operations fail at once for some minutes.
/// </summary>
internal static class RetryingFile
{
    private const int Timeout = 1000; // milliseconds, as all times here
    private const int FolderTimeout = 30_000;
    private const int RetryInterval = 10;
    private const int Backoff = 5 * 60_000;

    private static long nextWait;

    public static void Move(string path, string newPath, bool overwrite = false) => Retry(() => File.Move(path, newPath, overwrite));

    public static void Delete(string path) => Retry(() => File.Delete(path));

    /// <summary>Deletes a folder with its contents.</summary>
    public static void DeleteFolder(string path) => Retry(() => Directory.Delete(path, recursive: true));

    /// <summary>
    /// Moves a folder. Waits up to 30 seconds, until all its new files are scanned for viruses, so don't call it on the game thread.
    /// </summary>
    public static void MoveFolder(string path, string newPath) =>
        Retry(() => Directory.Move(path, newPath), Environment.TickCount64 + FolderTimeout);

    /// <summary>Allows the next operation to wait again. Call it while no scene is being played.</summary>
    public static void ResetBackoff() => nextWait = 0;

    internal static void Retry(Action operation)
    {
        var now = Environment.TickCount64;
        var mayWait = now >= nextWait;
        try { Retry(operation, mayWait ? now + Timeout : now); }
        catch (Exception failure) when (mayWait && IsLocked(failure))
        {
            nextWait = now + Backoff;
            throw;
        }
    }

    private static void Retry(Action operation, long end)
    {
        while (true)
        {
            try
            {
                operation();
                return;
            }
            catch (Exception failure) when (IsLocked(failure) && Environment.TickCount64 < end) { Thread.Sleep(RetryInterval); }
        }
    }

    /// <summary>
    /// Whether another program has the file open. Windows may also report that as missing rights or a folder that isn't empty.
    /// </summary>
    private static bool IsLocked(Exception failure) =>
        failure.HResult is unchecked((int)0x80070020) or unchecked((int)0x80070021)
            || (OperatingSystem.IsWindows() && failure.HResult is unchecked((int)0x80070005) or unchecked((int)0x80070091));
}
