namespace Engine.Platform;

/// <summary>Returns the pictures of a folder one after the other, for stand-ins of cameras and dialogs.</summary>
internal sealed class PictureFolder(string path)
{
    private int taken;

    public bool HasAny => Files.Length > 0;

    /// <summary>Whether there is a file in place of the folder, which stands for access that the system denies.</summary>
    public bool IsBlocked => File.Exists(path);

    private string[] Files => Directory.Exists(path) ? [.. Directory.GetFiles(path).Order(StringComparer.Ordinal)] : [];

    /// <summary>Returns the next file, or null if there is none. The first file follows the last one.</summary>
    public string? Take() => Files is { Length: > 0 } files ? files[taken++ % files.Length] : null;
}
