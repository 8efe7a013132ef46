using System.Text;

namespace Engine.Storage;

/// <summary>Files that are whole at every moment: whatever happens during a write, the old or the new content is there.</summary>
public static class SafeFile
{
    /// <summary>Lists files that are written, but still lie beside their places. It is there for a moment only, unless another program holds one of the places.</summary>
    private const string Unfinished = ".unfinished";

    private static readonly EnumerationOptions Everywhere = new() { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };

    /// <summary>What stays on the list until its place is free.</summary>
    private static List<string> held = [];

    private static string List => Path.Combine(DataFolder.Path, Unfinished);

    /// <summary>Replaces the file's content. When that fails, the file is as it was.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        try
        {
            WriteBeside(path, content);
            TakePlace(path);
        }
        catch
        {
            File.Delete(Beside(path));
            throw;
        }
    }

    /// <summary>Replaces files of the data folder that only make sense together: after a kill at any moment the next start finds all of them old, or all new.</summary>
    public static void WriteTogether(params IReadOnlyList<(string Path, byte[] Content)> files)
    {
        if (held.Count == 0 && files is [var (only, its)])
        {
            Write(only, its);
            return;
        }
        List<string> written = [.. held.Union(files.Select(static file => file.Path))];
        try
        {
            foreach (var (path, content) in files) WriteBeside(FirstPlace(path), content);
            WriteList(written);
        }
        catch
        {
            foreach (var (path, _) in files) File.Delete(Beside(FirstPlace(path)));
            throw;
        }
        // From here on all of them are new. One that can't take its place now does so later, at the latest at the next start.
        foreach (var (path, _) in files)
            if (held.Contains(path)) TakePlace(Beside(path));
        TakePlaces(written);
        if (files.FirstOrDefault(static file => held.Contains(file.Path)).Path is { } late) throw new IOException($"{late} can't take its place yet");
    }

    /// <summary>Deletes a file, and what may still wait to take its place.</summary>
    public static void Delete(string path)
    {
        if (held.Remove(path)) File.Delete(Beside(path));
        File.Delete(path);
    }

    /// <summary>Gives a file that can't be used another name, and answers it; nothing if it has to stay where it is.</summary>
    public static string? SetAside(string path, string reason)
    {
        var aside = $"{path}.damaged";
        for (var number = 2; File.Exists(aside); number++) aside = $"{path}.damaged{number}";
        try
        {
            File.Move(path, aside);
            Log.Error($"SafeFile: {path} can't be used and was set aside as {Path.GetFileName(aside)}: {reason}");
            return Path.GetFileName(aside);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"SafeFile: {path} can't be used ({reason}) nor set aside: {failure.Message}");
            return null;
        }
    }

    /// <summary>Deletes files of the data folder that only make sense together: after a kill at any moment the next start finds all of them, or none.</summary>
    public static void DeleteTogether(IReadOnlyCollection<string> paths)
    {
        if (File.Exists(List)) throw new IOException("The last save isn't finished");
        try
        {
            WriteList(paths);
            foreach (var path in paths) File.Move(path, Beside(path), overwrite: true);
        }
        finally { File.Delete(List); } // from here on nothing puts them back
        foreach (var path in paths) File.Delete(Beside(path));
    }

    /// <summary>Puts files in their places that a kill kept from getting there, and answers those that can't be put there yet. What a kill left half written goes.</summary>
    internal static Dictionary<string, byte[]?> Finish(string folder)
    {
        var rest = new Dictionary<string, byte[]?>();
        held = [];
        try
        {
            if (File.Exists(List)) TakePlaces(File.ReadAllText(List).Split('\0').Select(DataFolder.Resolve));
            foreach (var path in held) rest[path] = File.ReadAllBytes(Beside(path));
            if (rest.Count > 0) return rest;
            foreach (var scrap in Directory.EnumerateFiles(folder, Beside("*"), Everywhere))
                if (!Path.GetFileName(scrap).StartsWith("..", StringComparison.Ordinal)) File.Delete(scrap); // a second game may just be ringing at the door
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"SafeFile: the last save can't be finished: {failure.Message}");
        }
        return rest;
    }

    /// <summary>The list counts on what is held, so newer content lies beside that until all is written.</summary>
    private static string FirstPlace(string path) => held.Contains(path) ? Beside(path) : path;

    private static void TakePlaces(IEnumerable<string> written)
    {
        held = [.. written.Where(static path => File.Exists(Beside(path)) && !TryTakePlace(path))];
        if (held.Count > 0) WriteList(held);
        else File.Delete(List);
    }

    private static void WriteList(IEnumerable<string> written) =>
        Write(List, Encoding.UTF8.GetBytes(string.Join('\0', written.Select(static path => Path.GetRelativePath(DataFolder.Path, path)))));

    private static bool TryTakePlace(string path)
    {
        try
        {
            TakePlace(path);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"SafeFile: {path} can't take its place yet: {failure.Message}");
            return false;
        }
    }

    /// <summary>A copy of the old content must never stand in for the new one.</summary>
    private static void TakePlace(string path)
    {
        SpareCopy.Drop(path);
        File.Move(Beside(path), path, overwrite: true);
    }

    private static void WriteBeside(string path, ReadOnlySpan<byte> content)
    {
        using var file = File.OpenHandle(Beside(path), FileMode.Create, FileAccess.Write, FileShare.None);
        RandomAccess.Write(file, content, 0);
        RandomAccess.FlushToDisk(file); // else a power cut can leave the new name on an empty file
    }

    /// <summary>Begins with a dot, so that a file left by a kill is never taken for one of the game's.</summary>
    private static string Beside(string path) => Path.Combine(Path.GetDirectoryName(path)!, $".{Path.GetFileName(path)}.new");
}
