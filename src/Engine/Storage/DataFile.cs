using System.Collections.Concurrent;
using Engine.Objects;

namespace Engine.Storage;

/// <summary>
/// Reads and writes the files in the data folder, and keeps in memory what can't be written yet.
/// A damaged file is never overwritten but renamed, and replaced by its <see cref="FileBackup"/>.
/// </summary>
public static class DataFile
{
    private const int MaxReadAttempts = 10;
    private const int RetryInterval = 100; // milliseconds; virus scanners hold a new file for less than a second

    /// <summary>Protects all fields, since pictures are written on other threads.</summary>
    private static readonly Lock gate = new();

    /// <summary>
    /// Files that still have to be written, in groups that belong together.
    /// A null content deletes the file, after all other files of the group are written.
    /// </summary>
    private static readonly List<Dictionary<string, byte[]?>> unwritten = [];

    /// <summary>
    /// The changes within <see cref="WriteTogether(Action)"/> on this thread. Until they are written, only this thread sees them.
    /// </summary>
    [ThreadStatic] private static List<(string Path, byte[]? Content)>? pendingChanges;

    /// <summary>Files that could neither be read nor renamed. They must not be overwritten.</summary>
    private static readonly HashSet<string> unreadable = [];

    /// <summary>
    /// The results of <see cref="ReadEnds"/> since the start, each with the file's time and length then.
    /// Each place reads the same hundreds of photos, which takes long in a network.
    /// </summary>
    private static readonly ConcurrentDictionary<(string Path, int First, int Last), ((DateTime, long) Version, byte[] Ends)>
        cachedEnds = [];

    private static bool isFolderLost;

    /// <summary>
    /// Whether the data folder is lost because its network doesn't respond.
    /// All files count as missing then, since each access could take many seconds to fail.
    /// </summary>
    private static volatile bool isNetworkDown;

    /// <summary>Raised when something can't be written, and not again before everything has been written.</summary>
    public static event Action? WriteFailed;

    /// <summary>Raised with the new name of a file that was renamed because its content can't be used.</summary>
    public static event Action<string>? DamagedFileRenamed;

    /// <summary>Raised once when the whole data folder is gone. Nothing can be saved then until the game is started again.</summary>
    public static event Action? FolderLost;

    /// <summary>How long to wait for a network that doesn't respond, in milliseconds. The game is frozen meanwhile.</summary>
    internal static int NetworkTimeout { get; set; } = 20_000;

    private static bool HasUnwritten => unwritten.Count > 0;

    /// <summary>
    /// Returns whether the data folder is there; call it whenever a file is missing.
    /// Once the folder was gone, everything stays in memory until the next start, since new saves would overwrite what couldn't be read.
    /// </summary>
    public static bool CheckFolder()
    {
        lock (gate)
        {
            if (isFolderLost) return false;
            if (!DataFolder.IsOpen) return true;
            var end = Environment.TickCount64 + NetworkTimeout;
            var exists = DataFolder.Exists;
            while (exists is null && Environment.TickCount64 < end)
            {
                Thread.Sleep(RetryInterval); // most networks respond again in a moment
                exists = DataFolder.Exists;
            }
            if (exists == true) return true;
            isFolderLost = true;
            if (exists is null) AvoidFilesWhileNetworkIsDown();
            Log.Error($"DataFile: the data folder {DataFolder.Path} is gone, so nothing is saved until the next start");
            FolderLost.Raise();
            return false;
        }
    }

    /// <summary>
    /// Creates a folder if it doesn't exist, unless the data folder is gone: a new one would be in the way when the real one comes back.
    /// </summary>
    public static void MakeFolder(string path)
    {
        if (CheckFolder()) Directory.CreateDirectory(path);
    }

    /// <summary>Replaces a file's content, or keeps the new content in memory until it can be written.</summary>
    /// <exception cref="DirectoryNotFoundException">The file's folder is missing.</exception>
    public static void Write(string path, byte[] content) => WriteTogether((path, content));

    /// <summary>Replaces several files as one: after a crash, either all have their old content or all have the new one.</summary>
    public static void WriteTogether(params IReadOnlyCollection<(string Path, byte[] Content)> files) =>
        WriteTogether(() => pendingChanges!.AddRange(files.Select(static file => (file.Path, (byte[]?)file.Content))));

    /// <summary>
    /// Writes everything that is written within <paramref name="save"/> as one, or nothing if it throws.
    /// Files deleted within it are deleted after all others are written.
    /// </summary>
    public static void WriteTogether(Action save)
    {
        if (pendingChanges is not null)
        {
            save();
            return;
        }
        var files = pendingChanges = [];
        try { save(); }
        finally { pendingChanges = null; }
        lock (gate) Add(files);
    }

    /// <summary>Tries again to write what couldn't be written. Called automatically between scenes, at a pause and at the end.</summary>
    public static void Flush()
    {
        lock (gate) Flush(shouldReportFailure: false);
    }

    /// <summary>Returns the file's content, or an empty array if it is missing or can't be read.</summary>
    /// <param name="isDamaged">Whether the content has to be replaced by its backup. Not called if the two are equal.</param>
    public static byte[] Read(string path, Predicate<byte[]>? isDamaged = null)
    {
        if (TryGetPendingChange(path, out var newContent)) return newContent ?? [];
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                lock (gate) return ReadNow(path, isDamaged); // otherwise a backup could replace what is just being written
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                if (attempt < MaxReadAttempts && CheckFolder()) Thread.Sleep(RetryInterval);
                else return ReplaceDamaged(path, FileBackup.Read(path), failure.Message) ? Read(path) : [];
            }
        }
    }

    /// <summary>
    /// Returns the first and last bytes of a file in one array. Much faster than reading the whole file.
    /// The array is empty if that fails, or if the file's newest content isn't on the disk yet.
    /// </summary>
    public static byte[] ReadEnds(string path, int first, int last)
    {
        try
        {
            var key = (path, first, last);
            var info = new FileInfo(path);
            if (isNetworkDown || !info.Exists || IsUnwritten(path)) return [];
            var version = (info.LastWriteTimeUtc, info.Length); // read before the bytes, so that the next call notices if they are newer
            if (cachedEnds.TryGetValue(key, out var known) && known.Version == version) return known.Ends;
            using var file = File.OpenHandle(path);
            var ends = new byte[first + last];
            var length = RandomAccess.GetLength(file);
            if (length < ends.Length || RandomAccess.Read(file, ends.AsSpan(0, first), 0) != first
                || RandomAccess.Read(file, ends.AsSpan(first), length - last) != last)
                return [];
            cachedEnds[key] = (version, ends);
            return ends;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { return []; }
    }

    /// <summary>Whether there is a backup that can replace the file if it is damaged.</summary>
    public static bool HasBackup(string path) => FileBackup.Exists(path);

    public static bool Exists(string path)
    {
        if (TryGetPendingChange(path, out var newContent)) return newContent is not null;
        lock (gate)
        {
            var unwrittenGroup = unwritten.Find(group => group.ContainsKey(path));
            return unwrittenGroup is null ? IsOnDisk(path) : unwrittenGroup[path] is not null;
        }
    }

    /// <summary>
    /// Creates an empty file if there is none. Deletes the backup of an earlier one, which a parent may have deleted on purpose.
    /// </summary>
    public static void CreateEmpty(string path)
    {
        lock (gate)
        {
            if (Exists(path) || !CheckFolder()) return; // it has just been saved, or the data folder is gone
            FileBackup.Delete(path);
            File.Create(path).Dispose();
        }
    }

    /// <summary>Returns the paths of all files in a folder, including those that aren't written yet.</summary>
    public static List<string> FilesIn(string folder)
    {
        lock (gate)
        {
            var files = ListFilesOnDisk(folder);
            if (files.Length == 0 && CheckFolder()) files = ListFilesOnDisk(folder);
            if (!HasUnwritten) return [.. files]; // saves time, since this is called for each new name among thousands of photos
            return [.. files.Union(unwritten.SelectMany(static group => group.Keys)
                .Where(path => Path.GetDirectoryName(path) == Path.TrimEndingDirectorySeparator(folder))).Where(Exists)];
        }
    }

    public static void Delete(string path)
    {
        if (pendingChanges is not null)
        {
            pendingChanges.Add((path, null));
            return;
        }
        lock (gate)
        {
            if (!CheckFolder())
            {
                Add([(path, null)]);
                return;
            }
            SafeFile.Delete(path); // if this throws, the file stays as it was saved
            RemoveUnwritten(path);
            FileBackup.Delete(path);
        }
    }

    /// <summary>Deletes several files as one: after a crash, either all are there or none.</summary>
    public static void DeleteTogether(IReadOnlyCollection<string> paths)
    {
        lock (gate)
        {
            if (pendingChanges is null && paths.Count > 1 && CheckFolder()) SafeFile.DeleteTogether(paths);
            foreach (var path in paths) Delete(path); // also deletes their backups and what is kept in memory
        }
    }

    /// <summary>Renames a file.</summary>
    /// <exception cref="IOException">There is already a file of that name.</exception>
    public static void Move(string path, string newPath)
    {
        lock (gate)
        {
            if (Exists(newPath)) throw new IOException($"{newPath} already exists");
            if (!CheckFolder())
            {
                Add([(newPath, Read(path)), (path, null)]);
                return;
            }
            if (File.Exists(path)) RetryingFile.Move(path, newPath);
            SafeFile.Delete(path); // deletes newer content in a temporary file; it is also in memory, and gets the new name below
            FileBackup.Move(path, newPath);
            foreach (var group in unwritten)
                if (group.Remove(path, out var content)) group[newPath] = content;
        }
    }

    /// <summary>
    /// Renames a damaged file, so that it isn't overwritten and its content may still be rescued by hand.
    /// Returns whether its backup has replaced it and can be read.
    /// </summary>
    public static bool RecoverFromBackup(string path, string reason)
    {
        var backup = FindBetterBackup(path);
        lock (gate) RemoveUnwritten(path);
        return ReplaceDamaged(path, backup, reason);
    }

    /// <summary>Opens a data folder, and finishes a save that was interrupted by a crash.</summary>
    internal static void Open(string folder)
    {
        unwritten.Clear();
        unreadable.Clear();
        cachedEnds.Clear();
        isFolderLost = false;
        isNetworkDown = false;
        if (SafeFile.Finish(folder) is { Count: > 0 } unfinished) unwritten.Add(unfinished);
        FileBackup.DeleteOrphans();
    }

    private static byte[] ReadNow(string path, Predicate<byte[]>? isDamaged)
    {
        if (unwritten.Find(group => group.ContainsKey(path)) is { } unwrittenGroup) return unwrittenGroup[path] ?? [];
        if (!IsOnDisk(path) || unreadable.Contains(path)) return [];
        var content = File.ReadAllBytes(path);
        return CheckFolder() ? FileBackup.Repair(path, content, isDamaged) : content;
    }

    /// <summary>Accesses no files until the network responds again. They can be read then, but not written.</summary>
    private static void AvoidFilesWhileNetworkIsDown()
    {
        isNetworkDown = true;
        Task.Run(static async () =>
        {
            while (DataFolder.Exists is null) await Task.Delay(RetryInterval);
            isNetworkDown = false;
        });
    }

    private static string[] ListFilesOnDisk(string folder) => !isNetworkDown && Directory.Exists(folder) ? Directory.GetFiles(folder) : [];

    /// <summary>
    /// Whether the file exists. If it is missing, checks the data folder and looks again, since a network may have come back meanwhile.
    /// </summary>
    private static bool IsOnDisk(string path) => !isNetworkDown && (File.Exists(path) || (CheckFolder() && File.Exists(path)));

    private static bool IsFolderMissing(string? folder) =>
        !isNetworkDown && !Directory.Exists(folder) && CheckFolder() && !Directory.Exists(folder);

    /// <summary>Finds the last change of a file that is pending on this thread. Its content is null if the file is deleted.</summary>
    private static bool TryGetPendingChange(string path, out byte[]? content)
    {
        var change = pendingChanges?.FindLast(file => file.Path == path) ?? default;
        content = change.Content;
        return change.Path is not null;
    }

    /// <summary>Whether the file's newest content is only in memory. Seldom takes the lock, since photos are checked in parallel.</summary>
    private static bool IsUnwritten(string path)
    {
        if (TryGetPendingChange(path, out _)) return true;
        if (!HasUnwritten) return false;
        lock (gate) return unwritten.Exists(group => group.ContainsKey(path));
    }

    private static void Add(List<(string Path, byte[]? Content)> files)
    {
        var shouldReportFailure = !HasUnwritten;
        foreach (var (path, _) in files)
            if (IsFolderMissing(Path.GetDirectoryName(path))) throw new DirectoryNotFoundException($"There is no folder for {path}");
        var group = new Dictionary<string, byte[]?>();
        foreach (var (path, content) in files) group[path] = content; // the last content counts
        foreach (var earlier in unwritten.FindAll(earlier => earlier.Keys.Any(group.ContainsKey)))
        {
            unwritten.Remove(earlier);
            foreach (var (path, content) in earlier) group.TryAdd(path, content);
        }
        unwritten.Add(group);
        Flush(shouldReportFailure);
    }

    private static void Flush(bool shouldReportFailure)
    {
        if (!CheckFolder()) return;
        foreach (var group in unwritten.ToArray())
        {
            try
            {
                foreach (var path in group.Keys.Where(unreadable.Contains)) RenameUnreadable(path);
                Write(group);
                unwritten.Remove(group);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                if (!shouldReportFailure) continue;
                Log.Error($"DataFile: {string.Join(", ", group.Keys.Select(Path.GetFileName))} can't be written yet: {failure.Message}");
            }
        }
        if (shouldReportFailure && HasUnwritten && CheckFolder()) WriteFailed.Raise();
    }

    private static void Write(Dictionary<string, byte[]?> group)
    {
        var files = group.Where(static file => file.Value is not null).Select(static file => (file.Key, file.Value!)).ToList();
        if (files.Count > 0) SafeFile.WriteTogether(files);
        var deletedFiles = group.Keys.Where(path => group[path] is null && File.Exists(path)).ToList();
        if (deletedFiles.Count > 1) SafeFile.DeleteTogether(deletedFiles); // a character with only some of its photos couldn't be shown
        foreach (var (deleted, _) in group.Where(static file => file.Value is null))
        {
            SafeFile.Delete(deleted);
            FileBackup.Delete(deleted);
        }
        foreach (var (written, content) in files) FileBackup.Save(written, content);
    }

    private static void RenameUnreadable(string path)
    {
        if (File.Exists(path))
        {
            var newName = SafeFile.RenameDamaged(path, "it couldn't be read")
                ?? throw new IOException($"{path} is open in another program");
            DamagedFileRenamed.Raise(newName);
        }
        unreadable.Remove(path);
    }

    /// <summary>Returns the backup, or null if there is none or it equals the damaged file.</summary>
    private static byte[]? FindBetterBackup(string path) =>
        FileBackup.Read(path) is { } backup && !backup.AsSpan().SequenceEqual(Read(path)) ? backup : null;

    /// <summary>Renames a damaged file, and writes its backup if there is one. Returns whether there is one.</summary>
    private static bool ReplaceDamaged(string path, byte[]? backup, string reason)
    {
        if (!CheckFolder()) return false;
        var newName = SafeFile.RenameDamaged(path, reason);
        if (newName is null) lock (gate) unreadable.Add(path);
        if (backup is not null) Write(path, backup);
        else if (newName is not null) DamagedFileRenamed.Raise(newName);
        return backup is not null;
    }

    private static void RemoveUnwritten(string path)
    {
        foreach (var group in unwritten) group.Remove(path);
        unwritten.RemoveAll(static group => group.Count == 0);
    }
}
