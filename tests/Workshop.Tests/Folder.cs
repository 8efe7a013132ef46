/*
 * Gives a test its own directory, which Dispose deletes with all that is in it, and finds the
 * game's folders from the place of this source file.
 */
using System.Runtime.CompilerServices;

namespace Workshop.Tests;

/// <summary>A temporary folder for one test.</summary>
internal sealed class Folder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("workshop-").FullName;

    /// <summary>The game's own content folder.</summary>
    public static string Content => System.IO.Path.GetFullPath("../../content", System.IO.Path.GetDirectoryName(ThisFile())!);

    public static string Packs => System.IO.Path.Combine(Content, "../packs");

    /// <summary>
    /// The name may contain folders, such as "moon/templates/moon.json", and they are created on
    /// the way. An existing file is overwritten.
    /// </summary>
    public string Write(string name, string text)
    {
        var file = System.IO.Path.Combine(Path, name);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        return file;
    }

    public void Dispose() => Directory.Delete(Path, recursive: true);

    /// <summary>
    /// The compiler fills in the path of the calling source file, so the sources have to be where
    /// they were compiled.
    /// </summary>
    private static string ThisFile([CallerFilePath] string file = "") => file;
}
