namespace Engine.Platform;

/// <summary>Pictures that wait in a folder to be taken one after the other, for cameras and choosers that nobody has to operate.</summary>
internal sealed class PictureFolder(string path)
{
    private int taken;

    public bool HasAny => Files.Length > 0;

    public bool IsBlocked => File.Exists(path);

    private string[] Files => Directory.Exists(path) ? [.. Directory.GetFiles(path).Order(StringComparer.Ordinal)] : [];

    /// <summary>The next file; after the last one the first comes again. Null if there is none.</summary>
    public string? Take() => Files is { Length: > 0 } files ? files[taken++ % files.Length] : null;
}
