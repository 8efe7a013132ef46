using Engine.Storage;

namespace Engine.Tests.Storage;

/// <summary>An empty data folder for one test, and everything that is logged meanwhile.</summary>
public sealed class TemporaryData : IDisposable
{
    public TemporaryData()
    {
        Log.Written += Hear;
        Restart();
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("player_data_").FullName;

    public List<string> Warnings { get; } = [];

    /// <summary>What a new start of the game does.</summary>
    public void Restart() => DataFolder.Open(Folder);

    /// <summary>The files in the folder, as paths below it.</summary>
    public string[] Files() => [.. Directory.GetFiles(Folder, "*", SearchOption.AllDirectories).Select(path => Path.GetRelativePath(Folder, path)).Order(StringComparer.Ordinal)];

    public void Dispose()
    {
        Log.Written -= Hear;
        Directory.Delete(Folder, recursive: true);
    }

    private void Hear(LogLevel level, string text)
    {
        if (level != LogLevel.Info) Warnings.Add(text);
    }
}
