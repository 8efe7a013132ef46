namespace Game.Tests.LongPlay;

/// <summary>Makes all writes to a data folder fail until it is disposed of.</summary>
internal sealed class FullDisk : IDisposable
{
    private readonly string[] blockingFolders;

    /// <param name="files">Files that don't exist yet.</param>
    public FullDisk(string folder, IEnumerable<string> files)
    {
        var all = Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Where(static file => !Path.GetFileName(file).StartsWith('.'))
            .Union(files.Select(file => Path.Combine(folder, file)));
        blockingFolders = [.. all.Select(static file => Path.Combine(Path.GetDirectoryName(file)!, $".{Path.GetFileName(file)}.new"))];
        foreach (var path in blockingFolders)
        {
            File.Delete(path);
            Directory.CreateDirectory(path);
        }
    }

    public void Dispose()
    {
        foreach (var path in blockingFolders) Directory.Delete(path);
    }
}
