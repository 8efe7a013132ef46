namespace Engine.Platform;

/// <summary>The content that comes with the game.</summary>
public static class BuiltInContent
{
    /// <summary>The folder "content" beside the program, or in a folder above it, where the build puts it; null if there is none.</summary>
    public static string? Folder { get; } = Find();

    private static string? Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (Path.Combine(at.FullName, "content") is var folder && Directory.Exists(folder)) return folder;
        return null;
    }
}
