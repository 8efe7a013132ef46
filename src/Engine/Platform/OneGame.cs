using Engine.Storage;

namespace Engine.Platform;

/// <summary>
/// Keeps a data folder for one game at a time: two would undo each other's saves. Whoever starts a second one only rings at the door of the first,
/// which takes the link that was brought. The system gives the folder free when the game ends, however it ends.
/// </summary>
internal sealed class OneGame : IDisposable
{
    private const int LooksBetweenRings = 10;
    private const int Patience = 20_000; // milliseconds: the other game may just be starting, on a slow computer
    private const string ThisStart = "/proc/sys/kernel/random/boot_id"; // of the computer; only Linux keeps homes on a network
    private static readonly TimeSpan Look = TimeSpan.FromMilliseconds(50);

    private readonly FileStream? door;
    private readonly string visitor;
    private int looks;
    private Task<bool> look = Task.FromResult(false);

    private OneGame(FileStream? door, string visitor)
    {
        (this.door, this.visitor) = (door, visitor);
        try { Patiently.Delete(visitor); } // one whom a game that crashed has never heard
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { } // then he is heard now
    }

    /// <summary>Takes the folder; nothing if another game has it.</summary>
    /// <exception cref="IOException">It can't be a data folder.</exception>
    public static OneGame? Enter(string dataFolder)
    {
        var folder = Directory.CreateDirectory(Path.Combine(DataFolder.PlaceOf(dataFolder), Settings.FolderName)).FullName;
        try
        {
            var door = new FileStream(Path.Combine(folder, ".playing"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            try { door.SetLength(1); } // some programs clear away whatever is empty
            catch (IOException) { } // the disk is full, but the folder is taken all the same
            return new OneGame(door, VisitorIn(dataFolder));
        }
        catch (IOException failure) when (IsTaken(failure)) { return null; }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"OneGame: a second game couldn't be kept out: {failure.Message}");
            return new OneGame(null, VisitorIn(dataFolder));
        }
    }

    /// <summary>Takes the folder, or rings at the door of the game that has it. One that is just ending hears nobody, but leaves the folder in a moment.</summary>
    /// <returns>Nothing if the other game has heard.</returns>
    /// <exception cref="IOException">It neither answers nor ends.</exception>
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

    /// <summary>Asks the game that has the folder to come to the front and to follow a link. Children ring ten times at once: one of them is heard for all.</summary>
    public static void Ring(string dataFolder, string? link)
    {
        var visitor = VisitorIn(dataFolder);
        var own = $"{visitor}-{Guid.NewGuid():N}";
        try { File.WriteAllText(own, link); }
        catch (IOException) when (File.Exists(own)) { link = null; } // the disk is full: the game still comes to the front
        try { Patiently.Move(own, visitor, overwrite: link is not null); }
        catch (IOException) when (link is null) { File.Delete(own); } // somebody is waiting there already, perhaps with a link
    }

    public static IOException IsOccupied(string dataFolder) => new($"another game, perhaps on another computer, plays with what is in {dataFolder}");

    /// <summary>Somebody has rung: answers the link that was brought, or an empty text. To be asked every frame: none waits for a slow disk.</summary>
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
            return null; // perhaps the next time
        }
    }

    public void Dispose() => door?.Dispose();

    /// <summary>Where a game on this computer listens. One on another can't come to the front here, so it mustn't hear: then whoever rings is told in the end.</summary>
    internal static string VisitorIn(string dataFolder) =>
        Path.Combine(dataFolder, Settings.FolderName, $".visitor{(File.Exists(ThisStart) ? $"-{File.ReadAllText(ThisStart).Trim()}" : "")}");

    /// <summary>Systems have numbers of their own for a file that somebody else holds.</summary>
    private static bool IsTaken(IOException failure) => failure.HResult is 11 or 35 or unchecked((int)0x80070020) or unchecked((int)0x80070021);
}
