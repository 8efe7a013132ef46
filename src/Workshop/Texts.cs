/*
 * Copies each file in the content folder and its subfolders to the same relative path, but skips
 * the .svg and .sound files.
 */
namespace Workshop;

/// <summary>Copies all content that needs no conversion.</summary>
public static class Texts
{
    public static void Make(string content, Output output)
    {
        foreach (var file in Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories))
        {
            if (Path.GetExtension(file) is ".svg" or Sound.Sounds.Extension) continue;
            output.Copy(Path.GetRelativePath(content, file), file);
        }
    }
}
