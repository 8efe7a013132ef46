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

    /// <summary>The files in the folder, as paths below it, without their copies and what the folder is known by.</summary>
    public string[] Files() =>
    [
        .. Directory.GetFiles(Folder, "*", SearchOption.AllDirectories)
            .Where(path => !path.StartsWith(CopiesIn(Folder), StringComparison.Ordinal) && !Path.GetFileName(path).StartsWith(".folder-", StringComparison.Ordinal))
            .Select(path => Path.GetRelativePath(Folder, path)).Order(StringComparer.Ordinal)
    ];

    /// <summary>What is damaged from now on has nothing to stand in for it.</summary>
    public void LoseCopies() => LoseCopies(Folder);

    public static void LoseCopies(string folder) => Directory.Delete(CopiesIn(folder), recursive: true);

    public void Dispose()
    {
        Log.Written -= Hear;
        Directory.Delete(Folder, recursive: true);
    }

    private static string CopiesIn(string folder) => Path.Combine(folder, "Settings", "Copies");

    private void Hear(LogLevel level, string text)
    {
        if (level != LogLevel.Info) Warnings.Add(text);
    }
}
