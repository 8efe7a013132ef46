namespace Engine.Storage;

/// <summary>Files that are whole at every moment: whatever happens during a write, the old or the new content is there.</summary>
public static class SafeFile
{
    /// <summary>Replaces the file's content. When that fails, the file is as it was.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        var beside = Beside(path);
        try
        {
            using (var file = File.OpenHandle(beside, FileMode.Create, FileAccess.Write, FileShare.None))
            {
                RandomAccess.Write(file, content, 0);
                RandomAccess.FlushToDisk(file); // else a power cut can leave the new name on an empty file
            }
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>Moves a damaged file out of the way, so that nothing writes over what may still be saved by hand.</summary>
    public static void SetAside(string path, string reason)
    {
        var aside = $"{path}.damaged";
        for (var number = 2; File.Exists(aside); number++) aside = $"{path}.damaged{number}";
        try
        {
            File.Move(path, aside);
            Log.Error($"SafeFile: {path} is damaged and was set aside as {Path.GetFileName(aside)}: {reason}");
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"SafeFile: {path} is damaged ({reason}) and can't be set aside: {failure.Message}");
        }
    }

    /// <summary>Begins with a dot, so that a file left by a kill is never taken for one of the game's.</summary>
    private static string Beside(string path) => Path.Combine(Path.GetDirectoryName(path)!, $".{Path.GetFileName(path)}.new");
}
