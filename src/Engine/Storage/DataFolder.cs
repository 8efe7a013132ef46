namespace Engine.Storage;

/// <summary>The folder for everything that players make. Names never lead to a file outside it.</summary>
public static class DataFolder
{
    private const string IdentityPrefix = ".folder-";

    private static string? folder;
    private static string identityFile = "";

    /// <summary>The full path, without a separator at its end.</summary>
    public static string Path => folder ?? throw new InvalidOperationException("The data folder isn't open yet");

    internal static bool IsOpen => folder is not null;

    /// <summary>
    /// Whether the folder that was opened is still there, or null if that is unknown because its network doesn't respond.
    /// After a drive was removed, another data folder may have the same path.
    /// </summary>
    internal static bool? Exists
    {
        get
        {
            try { return SafeFile.Exists(identityFile); }
            catch (UnauthorizedAccessException) { return false; }
            catch (IOException) { return null; }
        }
    }

    private static string SettingsFolder => System.IO.Path.Combine(Path, Settings.FolderName);

    /// <summary>Returns the system's default data folder for a game of this name.</summary>
    public static string GetDefaultPath(string game) => System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), game);

    /// <summary>Opens a data folder, which is created if necessary, and reads its settings.</summary>
    /// <exception cref="IOException">The path can't be a data folder, or its network is down.</exception>
    public static void Open(string path)
    {
        folder = GetFullPath(path);
        Directory.CreateDirectory(SettingsFolder);
        identityFile = RenewIdentityFile();
        DataFile.Open(folder);
        Settings.Load();
        if (!DataFile.CheckFolder()) throw new IOException($"{folder} can't be reached"); // the game can't show a message yet
    }

    /// <summary>Returns the full path of a data folder, whether it exists or not.</summary>
    /// <exception cref="IOException">The path can't be a data folder.</exception>
    internal static string GetFullPath(string path)
    {
        var fullPath = System.IO.Path.TrimEndingDirectorySeparator(System.IO.Path.GetFullPath(path));
        return System.IO.Path.EndsInDirectorySeparator(fullPath)
            ? throw new IOException($"{fullPath} is a whole drive; please name a folder on it")
            : fullPath;
    }

    /// <summary>Writes changed settings, and what couldn't be written before.</summary>
    internal static void Flush()
    {
        Settings.Flush();
        DataFile.Flush();
    }

    /// <summary>Returns the full path for a name or a path in the folder. Throws if it leads outside.</summary>
    public static string Resolve(string name)
    {
        if (!name.Contains('\0'))
        {
            var path = System.IO.Path.GetFullPath(name, Path);
            if (path.StartsWith(Path + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal)) return path;
        }
        throw new UnauthorizedAccessException($"'{name}' lies outside the data folder");
    }

    /// <summary>
    /// Whether a text is a mere file name. Names that come from other players must not lead to other folders,
    /// nor to the hidden streams of a file that Windows opens after a colon.
    /// </summary>
    public static bool IsFileName(string name) => name is not ("" or "." or "..") && name.AsSpan().IndexOfAny("/\\:\0") < 0;

    /// <summary>
    /// Creates a file that identifies this folder, with a new name at each start, because copies of the folder contain it as well.
    /// It isn't empty, since some programs delete empty files.
    /// </summary>
    private static string RenewIdentityFile()
    {
        var newFile = System.IO.Path.Combine(SettingsFolder, $"{IdentityPrefix}{Guid.NewGuid():N}");
        try
        {
            // There are several if somebody has copied an older state into the folder.
            var oldFiles = Directory.GetFiles(SettingsFolder, $"{IdentityPrefix}*");
            File.WriteAllText(newFile, "The game recognises its data folder by this file.\n");
            foreach (var oldFile in oldFiles) File.Delete(oldFile);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { } // the disk is full or locked
        return new FileInfo(newFile) is { Exists: true, Length: > 0 } ? newFile : SettingsFolder; // a full disk may leave it empty
    }
}
