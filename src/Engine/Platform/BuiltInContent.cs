using Engine.Drawing;

namespace Engine.Platform;

/// <summary>The content that comes with the game.</summary>
public static class BuiltInContent
{
    /// <summary>The folder "content" beside the program or in a folder above it, where the build puts it; null if there is none.</summary>
    public static string? Folder { get; } = Find();

    /// <summary>The folders of the packs that were built with the game. Players download them as zip files.</summary>
    public static IReadOnlyList<string> Packs { get; } =
        Folder is not null && Path.Combine(Path.GetDirectoryName(Folder)!, "packs") is var packs && Directory.Exists(packs)
            ? [.. Directory.GetDirectories(packs).Order(StringComparer.Ordinal)]
            : [];

    /// <summary>Finds a folder "content" with built pictures. The folder of that name in the repository contains the sources.</summary>
    private static string? Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (Path.Combine(at.FullName, "content") is var folder && File.Exists(Path.Combine(folder, PicturePack.FileName)))
                return folder;
        return null;
    }
}
