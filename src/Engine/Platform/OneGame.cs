using Engine.Storage;

namespace Engine.Platform;

/// <summary>
/// Locks a data folder until this process ends or crashes, since two processes would overwrite each other's saves.
/// A second process sends its link to the first one and ends.
/// </summary>
internal sealed class OneGame : IDisposable
{
    private const int LooksBetweenRings = 10;
    private const int Patience = 20_000; // milliseconds; the other process may still be starting, on a slow computer
    private const string ThisStart = "/proc/sys/kernel/random/boot_id"; // differs for each computer; needed for network folders on Linux
    private static readonly TimeSpan Look = TimeSpan.FromMilliseconds(50);

    private readonly FileStream? door;
    private readonly string visitor;
    private int looks;
    private Task<bool> look = Task.FromResult(false);

    private OneGame(FileStream? door, string visitor)
    {
        (this.door, this.visitor) = (door, visitor);
        try { Patiently.Delete(visitor); } // left by a process that crashed before reading it
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { } // then it is read now
    }

    /// <summary>Locks the data folder, or returns null if another process has locked it.</summary>
    /// <exception cref="IOException">The path can't be a data folder.</exception>
    public static OneGame? Enter(string dataFolder)
    {
        var folder = Directory.CreateDirectory(Path.Combine(DataFolder.PlaceOf(dataFolder), Settings.FolderName)).FullName;
        try
        {
            var door = new FileStream(Path.Combine(folder, ".playing"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            try { door.SetLength(1); } // some programs delete empty files
            catch (IOException) { } // the disk is full, but the lock is effective
            return new OneGame(door, VisitorIn(dataFolder));
        }
        catch (IOException failure) when (IsTaken(failure)) { return null; }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"OneGame: a second game couldn't be kept out: {failure.Message}");
            return new OneGame(null, VisitorIn(dataFolder));
        }
    }

    /// <summary>
    /// Locks the data folder, or sends a message to the process that has locked it. If that process is just ending, waits for the lock.
    /// </summary>
    /// <returns>Null if the other process has received the message.</returns>
    /// <exception cref="IOException">The other process neither receives the message nor ends.</exception>
    public static OneGame? EnterOrRing(string dataFolder, string? link)
    {
        if (Enter(dataFolder) is { } atOnce) return atOnce;
        Ring(dataFolder, link);
        var visitor = VisitorIn(dataFolder);
        for (var end = Environment.TickCount64 + Patience; File.Exists(visitor); Thread.Sleep(Look))
        {
            if (Enter(dataFolder) is { } afterwards) return afterwards;
            if (Environment.TickCount64 < end) continue;
            Patiently.Delete(visitor);
            throw IsOccupied(dataFolder);
        }
        return null;
    }

    /// <summary>
    /// Asks the process that has locked the folder to show its window and to follow a link. Of many messages at once, only one is received.
    /// </summary>
    public static void Ring(string dataFolder, string? link)
    {
        var visitor = VisitorIn(dataFolder);
        var own = $"{visitor}-{Guid.NewGuid():N}";
        try { File.WriteAllText(own, link); }
        catch (IOException) when (File.Exists(own)) { link = null; } // the disk is full: the message is sent without its link
        try { Patiently.Move(own, visitor, overwrite: link is not null); }
        catch (IOException) when (link is null) { File.Delete(own); } // another message is still waiting, perhaps with a link
    }

    public static IOException IsOccupied(string dataFolder) =>
        new($"another game, perhaps on another computer, plays with what is in {dataFolder}");

    /// <summary>
    /// Returns the link of a new message, which may be empty, or null if there is no message.
    /// Call it every frame; it never waits for a slow disk.
    /// </summary>
    public string? TakeVisitor()
    {
        if (++looks % LooksBetweenRings != 0 || !look.IsCompleted) return null;
        var hasRung = look.Result;
        look = Task.Run(() => File.Exists(visitor));
        if (!hasRung) return null;
        try
        {
            var link = File.ReadAllText(visitor);
            File.Delete(visitor);
            return link;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null; // tried again at the next check
        }
    }

    public void Dispose() => door?.Dispose();

    /// <summary>
    /// Returns the path for messages to a process on this computer.
    /// One on another computer couldn't show its window here, so it uses another path.
    /// </summary>
    internal static string VisitorIn(string dataFolder) =>
        Path.Combine(dataFolder, Settings.FolderName,
            $".visitor{(File.Exists(ThisStart) ? $"-{File.ReadAllText(ThisStart).Trim()}" : "")}");

    /// <summary>Whether another process has locked the file. Each system has its own error codes for that.</summary>
    private static bool IsTaken(IOException failure) =>
        failure.HResult is 11 or 35 or unchecked((int)0x80070020) or unchecked((int)0x80070021);
}
