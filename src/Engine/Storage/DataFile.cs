using System.Collections.Concurrent;
using Engine.Objects;

namespace Engine.Storage;

/// <summary>
/// The files in the data folder, as the game sees them. What the disk refuses now is kept here, read from here, and written as soon as that is possible.
/// What can't be read is moved aside before anything takes its place, and its <see cref="SpareCopy"/> stands in.
/// </summary>
public static class DataFile
{
    private const int LooksAtLockedFile = 10;
    private const int TimeBetweenLooks = 100; // milliseconds: whoever checks new files for viruses needs less than a second
    private const int LongestSilence = 20_000; // of a network, while the game stands still

    /// <summary>Pictures are written on other threads.</summary>
    private static readonly Lock gate = new();

    /// <summary>What the disk hasn't taken yet. Each group only makes sense together. What has no content goes as soon as the others are written.</summary>
    private static readonly List<Dictionary<string, byte[]?>> unwritten = [];

    /// <summary>What is written and deleted while several files are being saved as one. Whoever saves reads it as it will be, and nobody else.</summary>
    [ThreadStatic] private static List<(string Path, byte[]? Content)>? beingSaved;

    /// <summary>Still in their places, though nobody could read them. They must not be written over.</summary>
    private static readonly HashSet<string> unread = [];

    /// <summary>What <see cref="ReadEnds"/> has found since the start: each place asks for the same hundreds of photos, and a network takes its time for each answer.</summary>
    private static readonly ConcurrentDictionary<string, byte[]> knownEnds = [];

    private static bool isFolderLost;

    /// <summary>The disk refuses what the game wants to keep. Told once, until it has taken everything again.</summary>
    public static event Action? WriteFailed;

    /// <summary>Something saved can't be used, and was moved aside under this name.</summary>
    public static event Action<string>? SetAside;

    /// <summary>The whole data folder is gone. Told once, since only a new start helps.</summary>
    public static event Action? FolderLost;

    private static bool HasUnwritten => unwritten.Count > 0;

    /// <summary>
    /// Whether the data folder is there, and was whenever something in it was missing. Its drive may be pulled out, or its network be down: then nothing can be
    /// read, and what is saved afterwards would undo all that lies there. So from that moment on everything stays in memory, and nothing in the folder is written
    /// or deleted until the next start, even if it is back before. A network that doesn't answer at all is waited for: most are back in a moment, and nothing is lost.
    /// </summary>
    public static bool LookForFolder()
    {
        lock (gate)
        {
            if (isFolderLost || !DataFolder.IsOpen || DataFolder.IsThere) return !isFolderLost;
            for (var end = Environment.TickCount64 + LongestSilence; DataFolder.IsSilent && Environment.TickCount64 < end;) Thread.Sleep(TimeBetweenLooks);
            if (DataFolder.IsThere) return true;
            isFolderLost = true;
            Log.Error($"DataFile: {DataFolder.Path} is gone, so nothing is kept until the next start");
            FolderLost.Raise();
            return false;
        }
    }

    /// <summary>Makes sure that there is such a folder. The data folder itself is never made anew: it would lie in the way of the one that is gone.</summary>
    public static void MakeFolder(string path)
    {
        if (LookForFolder()) Directory.CreateDirectory(path);
    }

    /// <summary>Replaces a file's content, now or later.</summary>
    /// <exception cref="DirectoryNotFoundException">Its folder is missing.</exception>
    public static void Write(string path, byte[] content) => WriteTogether((path, content));

    /// <summary>The same for files that belong together: at the next start all of them are old, or all new.</summary>
    public static void WriteTogether(params IReadOnlyCollection<(string Path, byte[] Content)> files) =>
        WriteTogether(() => beingSaved!.AddRange(files.Select(static file => (file.Path, (byte[]?)file.Content))));

    /// <summary>The same for all that is written meanwhile. If that fails, nothing is. What is deleted meanwhile stays until all else is on the disk.</summary>
    public static void WriteTogether(Action save)
    {
        if (beingSaved is not null)
        {
            save();
            return;
        }
        var files = beingSaved = [];
        try { save(); }
        finally { beingSaved = null; }
        lock (gate) Add(files);
    }

    /// <summary>Tries again what the disk has refused. It happens by itself between scenes, at a pause and at the end.</summary>
    public static void Flush()
    {
        lock (gate) Flush(isFirst: false);
    }

    /// <summary>The file's content; none if it is missing or can't be read.</summary>
    /// <param name="isDamaged">Whether its copy has to stand in for it. Asked only if the content isn't as it was written.</param>
    public static byte[] Read(string path, Predicate<byte[]>? isDamaged = null)
    {
        if (FindBeingSaved(path) is ({ }, var next)) return next ?? [];
        for (var look = 1; ; look++)
        {
            try
            {
                lock (gate) return ReadNow(path, isDamaged); // else a copy could take the place of what is being saved
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                if (look < LooksAtLockedFile && LookForFolder()) Thread.Sleep(TimeBetweenLooks);
                else return Replace(path, SpareCopy.Read(path), failure.Message) ? Read(path) : [];
            }
        }
    }

    /// <summary>The first and the last bytes of a file on the disk, put together; none if they can't be had. That is much quicker than to read all of it.</summary>
    public static byte[] ReadEnds(string path, int first, int last)
    {
        if (knownEnds.TryGetValue(path, out var known)) return known;
        try
        {
            using var file = File.OpenHandle(path);
            var (ends, length) = (new byte[first + last], RandomAccess.GetLength(file));
            if (length < ends.Length || RandomAccess.Read(file, ends.AsSpan(0, first), 0) != first || RandomAccess.Read(file, ends.AsSpan(first), length - last) != last) return [];
            return knownEnds[path] = ends;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { return []; }
    }

    /// <summary>Whether a copy can stand in for a file that the disk has spoiled.</summary>
    public static bool HasCopy(string path) => SpareCopy.Exists(path);

    public static bool Exists(string path)
    {
        if (FindBeingSaved(path) is ({ }, var next)) return next is not null;
        lock (gate) return unwritten.Find(group => group.ContainsKey(path)) is { } waiting ? waiting[path] is not null : IsOnDisk(path);
    }

    /// <summary>Begins an empty file. The copy of one that a grown-up has deleted meanwhile must not take its place.</summary>
    public static void Begin(string path)
    {
        lock (gate)
        {
            if (Exists(path) || !LookForFolder()) return; // it was saved at this very moment, or there is no place for it
            SpareCopy.Drop(path);
            File.Create(path).Dispose();
        }
    }

    /// <summary>The paths of all files in a folder, whether the disk has taken them or not.</summary>
    public static List<string> FilesIn(string folder)
    {
        lock (gate)
        {
            var known = ListNow(folder);
            if (known.Length == 0 && LookForFolder()) known = ListNow(folder);
            if (!HasUnwritten) return [.. known]; // thousands of photos are looked through for each name
            return [.. known.Union(unwritten.SelectMany(static group => group.Keys).Where(path => Path.GetDirectoryName(path) == Path.TrimEndingDirectorySeparator(folder))).Where(Exists)];
        }
    }

    public static void Delete(string path)
    {
        if (beingSaved is not null)
        {
            beingSaved.Add((path, null));
            return;
        }
        lock (gate)
        {
            if (!LookForFolder())
            {
                Add([(path, null)]);
                return;
            }
            SafeFile.Delete(path); // as long as that is impossible, it is as it was saved
            Forget(path);
            SpareCopy.Drop(path);
        }
    }

    /// <summary>Deletes files that belong together: after a kill at any moment all of them are there, or none.</summary>
    public static void DeleteTogether(IReadOnlyCollection<string> paths)
    {
        lock (gate)
        {
            if (beingSaved is null && paths.Count > 1 && LookForFolder()) SafeFile.DeleteTogether(paths);
            foreach (var path in paths) Delete(path); // with all that is known of them
        }
    }

    /// <summary>Gives a file another name.</summary>
    /// <exception cref="IOException">That name is taken.</exception>
    public static void Move(string path, string newPath)
    {
        lock (gate)
        {
            if (Exists(newPath)) throw new IOException($"{newPath} is there already");
            if (!LookForFolder())
            {
                Add([(newPath, Read(path)), (path, null)]);
                return;
            }
            if (File.Exists(path)) Patiently.Move(path, newPath);
            SafeFile.Delete(path); // what waits to take its place has the new name below
            SpareCopy.Move(path, newPath);
            knownEnds.TryRemove(path, out _);
            foreach (var group in unwritten)
                if (group.Remove(path, out var content)) group[newPath] = content;
        }
    }

    /// <summary>
    /// Moves a damaged file out of the way, so that nothing is written over what may still be saved by hand.
    /// Answers whether its copy has taken its place: then it is worth reading once more.
    /// </summary>
    public static bool MoveAside(string path, string reason)
    {
        var copy = FindBetterCopy(path);
        lock (gate) Forget(path);
        return Replace(path, copy, reason);
    }

    /// <summary>Begins with a folder that a killed game may have left in the middle of a save.</summary>
    internal static void Open(string folder)
    {
        unwritten.Clear();
        unread.Clear();
        knownEnds.Clear();
        isFolderLost = false;
        if (SafeFile.Finish(folder) is { Count: > 0 } rest) unwritten.Add(rest);
        SpareCopy.DropStrays();
    }

    private static byte[] ReadNow(string path, Predicate<byte[]>? isDamaged)
    {
        if (unwritten.Find(group => group.ContainsKey(path)) is { } waiting) return waiting[path] ?? [];
        if (!IsOnDisk(path) || unread.Contains(path)) return [];
        var content = File.ReadAllBytes(path);
        return LookForFolder() ? SpareCopy.Mend(path, content, isDamaged) : content;
    }

    private static string[] ListNow(string folder) => Directory.Exists(folder) ? Directory.GetFiles(folder) : [];

    /// <summary>Whoever misses something has to know whether all else is gone as well, and asks again if it isn't: it may just have come back.</summary>
    private static bool IsOnDisk(string path) => File.Exists(path) || (LookForFolder() && File.Exists(path));

    private static (string? Path, byte[]? Content) FindBeingSaved(string path) => beingSaved?.FindLast(file => file.Path == path) ?? default;

    private static void Add(List<(string Path, byte[]? Content)> files)
    {
        var isFirst = !HasUnwritten;
        foreach (var (path, _) in files)
            if (!Directory.Exists(Path.GetDirectoryName(path)) && LookForFolder() && !Directory.Exists(Path.GetDirectoryName(path))) throw new DirectoryNotFoundException($"There is no folder for {path}");
        var group = new Dictionary<string, byte[]?>();
        foreach (var (path, content) in files) group[path] = content; // what is written twice is as it was written last
        foreach (var earlier in unwritten.FindAll(earlier => earlier.Keys.Any(group.ContainsKey)))
        {
            unwritten.Remove(earlier);
            foreach (var (path, content) in earlier) group.TryAdd(path, content);
        }
        unwritten.Add(group);
        Flush(isFirst);
    }

    private static void Flush(bool isFirst)
    {
        if (!LookForFolder()) return;
        foreach (var group in unwritten.ToArray())
        {
            try
            {
                foreach (var path in group.Keys.Where(unread.Contains)) MakeRoomAt(path);
                Write(group);
                unwritten.Remove(group);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                if (isFirst) Log.Error($"DataFile: {string.Join(", ", group.Keys.Select(Path.GetFileName))} can't be written yet: {failure.Message}");
            }
        }
        if (isFirst && HasUnwritten && LookForFolder()) WriteFailed.Raise();
    }

    private static void Write(Dictionary<string, byte[]?> group)
    {
        var files = group.Where(static file => file.Value is not null).Select(static file => (file.Key, file.Value!)).ToList();
        try { if (files.Count > 0) SafeFile.WriteTogether(files); }
        finally { foreach (var path in group.Keys) knownEnds.TryRemove(path, out _); } // some may have got there
        var gone = group.Keys.Where(path => group[path] is null && File.Exists(path)).ToList();
        if (gone.Count > 1) SafeFile.DeleteTogether(gone); // half of somebody's photos would be nobody
        foreach (var (old, _) in group.Where(static file => file.Value is null))
        {
            SafeFile.Delete(old);
            SpareCopy.Drop(old);
        }
        foreach (var (written, its) in files) SpareCopy.Keep(written, its);
    }

    private static void MakeRoomAt(string path)
    {
        if (File.Exists(path))
        {
            var aside = SafeFile.SetAside(path, "it couldn't be read") ?? throw new IOException($"{path} is held by another program");
            SetAside.Raise(aside);
        }
        unread.Remove(path);
    }

    /// <summary>None if the damaged file was written like this.</summary>
    private static byte[]? FindBetterCopy(string path) => SpareCopy.Read(path) is { } copy && !copy.AsSpan().SequenceEqual(Read(path)) ? copy : null;

    private static bool Replace(string path, byte[]? copy, string reason)
    {
        if (!LookForFolder()) return false;
        var aside = SafeFile.SetAside(path, reason);
        if (aside is null) lock (gate) unread.Add(path);
        if (copy is not null) Write(path, copy);
        else if (aside is not null) SetAside.Raise(aside);
        return copy is not null;
    }

    private static void Forget(string path)
    {
        knownEnds.TryRemove(path, out _);
        foreach (var group in unwritten) group.Remove(path);
        unwritten.RemoveAll(static group => group.Count == 0);
    }
}
