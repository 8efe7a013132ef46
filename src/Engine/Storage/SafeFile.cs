using System.Text;

namespace Engine.Storage;

/// <summary>
/// Replaces files without a moment at which they are incomplete: after a crash, a file has either its old or its new content.
/// </summary>
public static class SafeFile
{
    /// <summary>
    /// The file that lists new files which haven't been moved to their final paths yet.
    /// It exists only for a moment, unless another program has one of the old files open.
    /// </summary>
    private const string PendingListName = ".unfinished";

    private static readonly EnumerationOptions AllSubfolders =
        new() { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };

    /// <summary>
    /// The files in that list. They must not be written to, because the next start moves them to their final paths, complete or not.
    /// </summary>
    private static List<string> listed = [];

    private static string ListPath => Path.Combine(DataFolder.Path, PendingListName);

    /// <summary>Replaces the file's content. If that fails, the file stays unchanged.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        var temporaryPath = GetTemporaryPath(path);
        try
        {
            WriteFreeingSpace(temporaryPath, content);
            MoveToFinalPath(temporaryPath);
        }
        catch
        {
            RetryingFile.Delete(temporaryPath);
            throw;
        }
    }

    /// <summary>Replaces several files of the data folder as one: after a crash, the next start finds either all old or all new.</summary>
    public static void WriteTogether(params IReadOnlyList<(string Path, byte[] Content)> files)
    {
        if (listed.Count == 0 && files is [var (onlyPath, onlyContent)])
        {
            Write(onlyPath, onlyContent);
            return;
        }
        List<string> written = [.. files.Select(static file => GetFreeTemporaryPath(file.Path))];
        try
        {
            foreach (var (temporaryPath, (_, content)) in written.Zip(files)) WriteFreeingSpace(temporaryPath, content);
            WriteList([.. listed.ExceptBy(files.Select(static file => file.Path), GetFinalPath), .. written]);
        }
        catch
        {
            foreach (var temporaryPath in written) RetryingFile.Delete(temporaryPath);
            throw;
        }
        // The save is complete now. Files that can't be moved to their final paths yet are moved at the next start at the latest.
        var unmoved = MoveListed();
        WriteList(unmoved);
        if (unmoved.Find(written.Contains) is { } unmovedFile) throw new IOException($"{GetFinalPath(unmovedFile)} can't be replaced yet");
    }

    /// <summary>Deletes a file, and new content that is waiting to replace it.</summary>
    public static void Delete(string path)
    {
        RetryingFile.Delete(path);
        if (listed.Find(temporaryPath => GetFinalPath(temporaryPath) == path) is not { } unmovedFile) return;
        RetryingFile.Delete(unmovedFile);
        WriteList(listed.FindAll(temporaryPath => temporaryPath != unmovedFile));
    }

    /// <summary>Renames a damaged file, and returns its new name, or null if it can't be renamed.</summary>
    public static string? RenameDamaged(string path, string reason)
    {
        var newPath = $"{path}.damaged";
        for (var number = 2; File.Exists(newPath); number++) newPath = $"{path}.damaged{number}";
        try
        {
            RetryingFile.Move(path, newPath);
            Log.Error($"SafeFile: {path} can't be used and was renamed to {Path.GetFileName(newPath)}: {reason}");
            return Path.GetFileName(newPath);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"SafeFile: {path} can't be used ({reason}), and can't be renamed: {failure.Message}");
            return null;
        }
    }

    /// <summary>Deletes several files of the data folder as one: after a crash, the next start finds either all of them or none.</summary>
    public static void DeleteTogether(IReadOnlyCollection<string> paths)
    {
        if (Exists(ListPath)) throw new IOException("The last save isn't finished");
        try
        {
            foreach (var path in paths) RetryingFile.Delete(GetTemporaryPath(path)); // leftovers, which would be moved back after a crash
            WriteList([.. paths.Select(GetTemporaryPath)]);
            foreach (var path in paths) RetryingFile.Move(path, GetTemporaryPath(path));
        }
        finally { WriteList([]); } // now the next start doesn't move them back
        foreach (var path in paths) RetryingFile.Delete(GetTemporaryPath(path));
    }

    /// <summary>Whether a file or folder exists.</summary>
    /// <exception cref="IOException">It is unknown, for example because a network doesn't respond.</exception>
    internal static bool Exists(string path)
    {
        try { File.GetAttributes(path); }
        catch (Exception failure) when (failure is FileNotFoundException or DirectoryNotFoundException) { return false; }
        return true;
    }

    /// <summary>
    /// Finishes a save that was interrupted by a crash: moves new files to their final paths, and deletes incomplete ones.
    /// Returns the content of those that can't be moved yet.
    /// </summary>
    internal static Dictionary<string, byte[]?> Finish(string folder, bool isFirstAttempt = true)
    {
        var unfinished = new Dictionary<string, byte[]?>();
        listed = [];
        try
        {
            if (Exists(ListPath)) listed = ReadList();
            var unmoved = MoveListed();
            foreach (var temporaryPath in unmoved) unfinished[GetFinalPath(temporaryPath)] = File.ReadAllBytes(temporaryPath);
            WriteList(unmoved);
            if (unfinished.Count > 0) return unfinished;
            foreach (var leftover in Directory.EnumerateFiles(folder, GetTemporaryPath("*") + "*", AllSubfolders))
                RetryingFile.Delete(leftover);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // The network may have been down for a moment.
            if (isFirstAttempt && DataFile.CheckFolder()) return Finish(folder, isFirstAttempt: false);
            Log.Error($"SafeFile: the last save can't be finished: {failure.Message}");
        }
        return unfinished;
    }

    /// <summary>Moves the listed files to their final paths, and returns those that can't be moved yet.</summary>
    private static List<string> MoveListed() =>
        listed.FindAll(static temporaryPath => !TryMoveToFinalPath(temporaryPath));

    private static List<string> ReadList()
    {
        var files = File.ReadAllText(ListPath).Split('\0').Select(DataFolder.Resolve);
        // Older versions listed the final paths.
        return [.. files.Select(static file => Path.GetFileName(file).StartsWith('.') ? file : GetTemporaryPath(file))];
    }

    private static void WriteList(List<string> files)
    {
        if (files.Count == 0) RetryingFile.Delete(ListPath);
        else
        {
            Write(ListPath, Encoding.UTF8.GetBytes(
                string.Join('\0', files.Select(static file => Path.GetRelativePath(DataFolder.Path, file)))));
        }
        listed = files;
    }

    private static bool TryMoveToFinalPath(string temporaryPath)
    {
        try
        {
            if (Exists(temporaryPath)) MoveToFinalPath(temporaryPath); // otherwise it was moved before a crash
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"SafeFile: {GetFinalPath(temporaryPath)} can't be replaced yet: {failure.Message}");
            return false;
        }
    }

    /// <summary>Moves a new file to its final path. First deletes the old backup, which could replace the new file.</summary>
    private static void MoveToFinalPath(string temporaryPath)
    {
        var path = GetFinalPath(temporaryPath);
        FileBackup.Delete(path);
        RetryingFile.Move(temporaryPath, path, overwrite: true);
    }

    /// <summary>Writes a file. If the disk is full, deletes all backups and tries again.</summary>
    private static void WriteFreeingSpace(string path, ReadOnlySpan<byte> content)
    {
        try { WriteNow(path, content); }
        catch (IOException failure) when (FileBackup.CanFreeSpace(failure))
        {
            FileBackup.DeleteAll();
            WriteNow(path, content);
        }
    }

    private static void WriteNow(string path, ReadOnlySpan<byte> content)
    {
        using var file = File.OpenHandle(path, FileMode.Create, FileAccess.Write, FileShare.None);
        RandomAccess.Write(file, content, 0);
        RandomAccess.FlushToDisk(file); // otherwise a power failure could leave an empty file with the new name
    }

    /// <summary>
    /// Returns the path for new content beside a file. It begins with a dot, so that the game ignores what a crash leaves there.
    /// </summary>
    private static string GetTemporaryPath(string path) => Path.Combine(Path.GetDirectoryName(path)!, $".{Path.GetFileName(path)}.new");

    /// <summary>Returns a path for new content that isn't used by older content still waiting to be moved.</summary>
    private static string GetFreeTemporaryPath(string path) =>
        GetTemporaryPath(path) is var temporaryPath && listed.Contains(temporaryPath) ? $"{temporaryPath}2" : temporaryPath;

    private static string GetFinalPath(string temporaryPath) =>
        Path.Combine(Path.GetDirectoryName(temporaryPath)!, Path.GetFileNameWithoutExtension(temporaryPath)[1..]);
}
