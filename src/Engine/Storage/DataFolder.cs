namespace Engine.Storage;

/// <summary>The one folder that keeps everything a player makes. Nothing outside it is ever read or written for a name.</summary>
public static class DataFolder
{
    private const string Mark = ".folder-";

    private static string? folder;
    private static string mark = "";

    /// <summary>The folder's full path, without a separator at its end.</summary>
    public static string Path => folder ?? throw new InvalidOperationException("The data folder isn't open yet");

    internal static bool IsOpen => folder is not null;

    /// <summary>Whether this is still the folder that was opened: where a drive was mounted another one remains, in which somebody may have played as well.</summary>
    internal static bool IsThere => System.IO.Path.Exists(mark);

    /// <summary>Whether nobody can say if it is there: its network is down.</summary>
    internal static bool IsSilent
    {
        get
        {
            try { File.GetAttributes(mark); }
            catch (Exception failure) when (failure is FileNotFoundException or DirectoryNotFoundException or UnauthorizedAccessException) { }
            catch (IOException) { return true; }
            return false;
        }
    }

    private static string SettingsFolder => System.IO.Path.Combine(Path, Settings.FolderName);

    /// <summary>Where a game of this name keeps its data on this system.</summary>
    public static string UsualPlace(string game) => System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), game);

    /// <summary>Keeps everything in this folder from now on, and reads the settings that lie there.</summary>
    /// <exception cref="IOException">It can't be one.</exception>
    public static void Open(string path)
    {
        folder = PlaceOf(path);
        Directory.CreateDirectory(SettingsFolder);
        mark = RenewMark();
        DataFile.Open(folder);
        Settings.Load();
    }

    /// <summary>A data folder's full path, whether it is there or not.</summary>
    /// <exception cref="IOException">It can't be one.</exception>
    internal static string PlaceOf(string path)
    {
        var place = System.IO.Path.TrimEndingDirectorySeparator(System.IO.Path.GetFullPath(path));
        return System.IO.Path.EndsInDirectorySeparator(place) ? throw new IOException($"{place} is a whole drive; please name a folder on it") : place;
    }

    /// <summary>Writes what has changed, and what the disk has refused so far.</summary>
    internal static void Flush()
    {
        Settings.Flush();
        DataFile.Flush();
    }

    /// <summary>The full path for a name in the folder. A full path is taken as well, as long as it lies inside.</summary>
    public static string Resolve(string name)
    {
        if (!name.Contains('\0'))
        {
            var path = System.IO.Path.GetFullPath(name, Path);
            if (path.StartsWith(Path + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal)) return path;
        }
        throw new UnauthorizedAccessException($"'{name}' lies outside the data folder");
    }

    /// <summary>Whether a text is the name of a file and nothing more: names that come from other players must not lead anywhere, nor on Windows into what a file hides behind a colon.</summary>
    public static bool IsFileName(string name) => name is not ("" or "." or "..") && name.AsSpan().IndexOfAny("/\\:\0") < 0;

    /// <summary>
    /// Something in it that no other data folder has. Copies bring it along, so each start calls it something else. It isn't empty, since some programs clear away whatever is.
    /// </summary>
    private static string RenewMark()
    {
        var next = System.IO.Path.Combine(SettingsFolder, $"{Mark}{Guid.NewGuid():N}");
        try
        {
            var known = Directory.GetFiles(SettingsFolder, $"{Mark}*"); // more than one where somebody has copied an older state over the folder
            File.WriteAllText(next, "By this file the game knows its own folder.\n");
            foreach (var last in known) File.Delete(last);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { } // the disk is full, or locked
        return new FileInfo(next) is { Exists: true, Length: > 0 } ? next : SettingsFolder; // a full disk may leave it empty
    }
}
