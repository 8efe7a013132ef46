using Engine.Storage;

namespace Engine.Platform;

/// <summary>
/// Locks a data folder until this process ends or crashes, since two processes would overwrite each other's saves.
/// A second process sends its link to the first one and ends.
/// </summary>
internal sealed class SingleInstance : IDisposable
{
    private const int FramesBetweenChecks = 10;
    private const int Timeout = 20_000; // milliseconds; the other process may still be starting, on a slow computer
    private const string BootIdFile = "/proc/sys/kernel/random/boot_id"; // differs for each computer; needed for network folders on Linux
    private static readonly TimeSpan CheckInterval = TimeSpan.FromMilliseconds(50);

    private readonly FileStream? lockFile;
    private readonly string messagePath;
    private int frames;
    private Task<bool> check = Task.FromResult(false);

    private SingleInstance(FileStream? lockFile, string messagePath)
    {
        this.lockFile = lockFile;
        this.messagePath = messagePath;
        try { RetryingFile.Delete(messagePath); } // left by a process that crashed before reading it
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { } // then this process reads it
    }

    /// <summary>Locks the data folder, or returns null if another process has locked it.</summary>
    /// <exception cref="IOException">The path can't be a data folder.</exception>
    public static SingleInstance? TryAcquire(string dataFolder)
    {
        var folder = Directory.CreateDirectory(Path.Combine(DataFolder.GetFullPath(dataFolder), Settings.FolderName)).FullName;
        try
        {
            var lockFile = new FileStream(Path.Combine(folder, ".playing"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            try { lockFile.SetLength(1); } // some programs delete empty files
            catch (IOException) { } // the disk is full, but the lock is effective
            return new SingleInstance(lockFile, GetMessagePath(dataFolder));
        }
        catch (IOException failure) when (IsLocked(failure)) { return null; }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"SingleInstance: {dataFolder} can't be locked, so a second game could overwrite its saves: {failure.Message}");
            return new SingleInstance(null, GetMessagePath(dataFolder));
        }
    }

    /// <summary>
    /// Locks the data folder, or sends a message to the process that has locked it. If that process is just ending, waits for the lock.
    /// </summary>
    /// <returns>Null if the other process has received the message.</returns>
    /// <exception cref="IOException">The other process neither receives the message nor ends.</exception>
    public static SingleInstance? AcquireOrNotify(string dataFolder, string? link)
    {
        if (TryAcquire(dataFolder) is { } instance) return instance;
        NotifyRunningInstance(dataFolder, link);
        var messagePath = GetMessagePath(dataFolder);
        for (var end = Environment.TickCount64 + Timeout; File.Exists(messagePath); Thread.Sleep(CheckInterval))
        {
            if (TryAcquire(dataFolder) is { } laterInstance) return laterInstance;
            if (Environment.TickCount64 < end) continue;
            RetryingFile.Delete(messagePath);
            throw CreateInUseException(dataFolder);
        }
        return null;
    }

    /// <summary>
    /// Asks the process that has locked the folder to show its window and to follow a link. Of many messages at once, only one is received.
    /// </summary>
    public static void NotifyRunningInstance(string dataFolder, string? link)
    {
        var messagePath = GetMessagePath(dataFolder);
        var temporaryPath = $"{messagePath}-{Guid.NewGuid():N}";
        try { File.WriteAllText(temporaryPath, link); }
        catch (IOException) when (File.Exists(temporaryPath)) { link = null; } // the disk is full: the message is sent without its link
        try { RetryingFile.Move(temporaryPath, messagePath, overwrite: link is not null); }
        catch (IOException) when (link is null) { File.Delete(temporaryPath); } // another message is still waiting, perhaps with a link
    }

    public static IOException CreateInUseException(string dataFolder) =>
        new($"the data folder {dataFolder} is in use by another running game, perhaps on another computer; quit that game first");

    /// <summary>
    /// Returns the link of a new message, which may be empty, or null if there is no message.
    /// Call it every frame; it never waits for a slow disk.
    /// </summary>
    public string? TryReadMessage()
    {
        if (++frames % FramesBetweenChecks != 0 || !check.IsCompleted) return null;
        var hasMessage = check.Result;
        check = Task.Run(() => File.Exists(messagePath));
        if (!hasMessage) return null;
        try
        {
            var link = File.ReadAllText(messagePath);
            File.Delete(messagePath);
            return link;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null; // tried again at the next check
        }
    }

    public void Dispose() => lockFile?.Dispose();

    /// <summary>
    /// Returns the path for messages to a process on this computer.
    /// One on another computer couldn't show its window here, so it uses another path.
    /// </summary>
    internal static string GetMessagePath(string dataFolder) =>
        Path.Combine(dataFolder, Settings.FolderName, $".visitor{ReadBootSuffix()}");

    private static string ReadBootSuffix()
    {
        try { return File.Exists(BootIdFile) ? $"-{File.ReadAllText(BootIdFile).Trim()}" : ""; }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { return ""; } // a sandbox may forbid it
    }

    /// <summary>Whether another process has locked the file. Each system has its own error codes for that.</summary>
    private static bool IsLocked(IOException failure) =>
        failure.HResult is 11 or 35 or unchecked((int)0x80070020) or unchecked((int)0x80070021);
}
