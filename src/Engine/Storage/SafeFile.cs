using System.Text;

namespace Engine.Storage;

/// <summary>Files that are whole at every moment: whatever happens during a write, the old or the new content is there.</summary>
public static class SafeFile
{
    /// <summary>Names files that are written, but still lie beside their places. It is there for a moment only, unless another program holds one of the places.</summary>
    private const string Unfinished = ".unfinished";

    private static readonly EnumerationOptions Everywhere = new() { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };

    /// <summary>What the list on the disk names. Nothing may be written there: a start would put it in its place, finished or not.</summary>
    private static List<string> listed = [];

    private static string List => Path.Combine(DataFolder.Path, Unfinished);

    /// <summary>Replaces the file's content. When that fails, the file is as it was.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        var beside = Beside(path);
        try
        {
            WriteWhole(beside, content);
            TakePlace(beside);
        }
        catch
        {
            Patiently.Delete(beside);
            throw;
        }
    }

    /// <summary>Replaces files of the data folder that only make sense together: after a kill at any moment the next start finds all of them old, or all new.</summary>
    public static void WriteTogether(params IReadOnlyList<(string Path, byte[] Content)> files)
    {
        if (listed.Count == 0 && files is [var (only, its)])
        {
            Write(only, its);
            return;
        }
        List<string> written = [.. files.Select(static file => FreeBeside(file.Path))];
        try
        {
            foreach (var (beside, (_, content)) in written.Zip(files)) WriteWhole(beside, content);
            WriteList([.. listed.ExceptBy(files.Select(static file => file.Path), PlaceOf), .. written]);
        }
        catch
        {
            foreach (var beside in written) Patiently.Delete(beside);
            throw;
        }
        // From here on all of them are new. One that can't take its place now does so later, at the latest at the next start.
        var held = TakePlaces();
        WriteList(held);
        if (held.Find(written.Contains) is { } late) throw new IOException($"{PlaceOf(late)} can't take its place yet");
    }

    /// <summary>Deletes a file, and what may still wait to take its place.</summary>
    public static void Delete(string path)
    {
        Patiently.Delete(path);
        if (listed.Find(beside => PlaceOf(beside) == path) is not { } late) return;
        Patiently.Delete(late);
        WriteList(listed.FindAll(beside => beside != late));
    }

    /// <summary>Gives a file that can't be used another name, and answers it; nothing if it has to stay where it is.</summary>
    public static string? SetAside(string path, string reason)
    {
        var aside = $"{path}.damaged";
        for (var number = 2; File.Exists(aside); number++) aside = $"{path}.damaged{number}";
        try
        {
            Patiently.Move(path, aside);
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
            foreach (var path in paths) Patiently.Delete(Beside(path)); // nothing that was left there may take its place
            WriteList([.. paths.Select(Beside)]);
            foreach (var path in paths) Patiently.Move(path, Beside(path));
        }
        finally { WriteList([]); } // from here on nothing puts them back
        foreach (var path in paths) Patiently.Delete(Beside(path));
    }

    /// <summary>Puts files in their places that a kill kept from getting there, and answers those that can't be put there yet. What a kill left half written goes.</summary>
    internal static Dictionary<string, byte[]?> Finish(string folder)
    {
        var rest = new Dictionary<string, byte[]?>();
        listed = [];
        try
        {
            if (File.Exists(List)) listed = ReadList();
            var held = TakePlaces();
            foreach (var beside in held) rest[PlaceOf(beside)] = File.ReadAllBytes(beside);
            WriteList(held);
            if (rest.Count > 0) return rest;
            foreach (var scrap in Directory.EnumerateFiles(folder, Beside("*") + "*", Everywhere)) Patiently.Delete(scrap);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"SafeFile: the last save can't be finished: {failure.Message}");
        }
        return rest;
    }

    /// <summary>Puts what is listed in its place, and answers what has to wait.</summary>
    private static List<string> TakePlaces() => listed.FindAll(static beside => File.Exists(beside) && !TryTakePlace(beside));

    private static List<string> ReadList()
    {
        var files = File.ReadAllText(List).Split('\0').Select(DataFolder.Resolve);
        return [.. files.Select(static file => Path.GetFileName(file).StartsWith('.') ? file : Beside(file))]; // older games named the places
    }

    private static void WriteList(List<string> files)
    {
        if (files.Count == 0) Patiently.Delete(List);
        else Write(List, Encoding.UTF8.GetBytes(string.Join('\0', files.Select(static file => Path.GetRelativePath(DataFolder.Path, file)))));
        listed = files;
    }

    private static bool TryTakePlace(string beside)
    {
        try
        {
            TakePlace(beside);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"SafeFile: {PlaceOf(beside)} can't take its place yet: {failure.Message}");
            return false;
        }
    }

    /// <summary>A copy of the old content must never stand in for the new one.</summary>
    private static void TakePlace(string beside)
    {
        var path = PlaceOf(beside);
        SpareCopy.Drop(path);
        Patiently.Move(beside, path, overwrite: true);
    }

    private static void WriteWhole(string path, ReadOnlySpan<byte> content)
    {
        try { WriteNow(path, content); }
        catch (IOException failure) when (SpareCopy.AreInTheWay(failure))
        {
            SpareCopy.DropAll();
            WriteNow(path, content);
        }
    }

    private static void WriteNow(string path, ReadOnlySpan<byte> content)
    {
        using var file = File.OpenHandle(path, FileMode.Create, FileAccess.Write, FileShare.None);
        RandomAccess.Write(file, content, 0);
        RandomAccess.FlushToDisk(file); // else a power cut can leave the new name on an empty file
    }

    /// <summary>Begins with a dot, so that a file left by a kill is never taken for one of the game's.</summary>
    private static string Beside(string path) => Path.Combine(Path.GetDirectoryName(path)!, $".{Path.GetFileName(path)}.new");

    /// <summary>Where older content still waits, newer content lies beside that until the list names it instead.</summary>
    private static string FreeBeside(string path) => Beside(path) is var beside && listed.Contains(beside) ? $"{beside}2" : beside;

    private static string PlaceOf(string beside) => Path.Combine(Path.GetDirectoryName(beside)!, Path.GetFileNameWithoutExtension(beside)[1..]);
}
