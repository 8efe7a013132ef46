using Engine.Storage;

namespace Engine.Tests.Storage;

/// <summary>A temporary data folder for one test, which also collects the warnings that are logged.</summary>
public sealed class TemporaryData : IDisposable
{
    public TemporaryData()
    {
        Log.Written += RecordWarning;
        Restart();
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("player_data_").FullName;

    public List<string> Warnings { get; } = [];

    /// <summary>Opens the folder again, as a new start of the game does.</summary>
    public void Restart() => DataFolder.Open(Folder);

    /// <summary>
    /// Returns the files in the folder as relative paths, without the backups and the file by which the game recognises the folder.
    /// </summary>
    public string[] Files() =>
    [
        .. Directory.GetFiles(Folder, "*", SearchOption.AllDirectories)
            .Where(path => !path.StartsWith(GetBackupFolder(Folder), StringComparison.Ordinal)
                && !Path.GetFileName(path).StartsWith(".folder-", StringComparison.Ordinal))
            .Select(path => Path.GetRelativePath(Folder, path)).Order(StringComparer.Ordinal)
    ];

    /// <summary>Deletes the backups, so that damaged files can't be repaired.</summary>
    public void DeleteBackups() => DeleteBackups(Folder);

    /// <summary>Deletes all empty files, as some programs do to tidy a disk.</summary>
    public void DeleteEmptyFiles()
    {
        foreach (var file in new DirectoryInfo(Folder).GetFiles("*", SearchOption.AllDirectories))
            if (file.Length == 0) file.Delete();
    }

    public static void DeleteBackups(string folder) => Directory.Delete(GetBackupFolder(folder), recursive: true);

    public void Dispose()
    {
        Log.Written -= RecordWarning;
        Directory.Delete(Folder, recursive: true);
    }

    private static string GetBackupFolder(string folder) => Path.Combine(folder, "Settings", "Copies");

    private void RecordWarning(LogLevel level, string text)
    {
        if (level != LogLevel.Info) Warnings.Add(text);
    }
}
