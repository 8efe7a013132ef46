/*
 * Passes each content file to BuildOutput.Copy under its relative path, except SVG drawings and
 * files with the extension of Sounds.
 */
namespace Workshop;

/// <summary>Copies all content that needs no conversion.</summary>
public static class ContentCopier
{
    public static void Copy(string content, BuildOutput output)
    {
        foreach (var file in Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories))
        {
            if (Path.GetExtension(file) is ".svg" or Sound.Sounds.Extension) continue;
            output.Copy(Path.GetRelativePath(content, file), file);
        }
    }
}
