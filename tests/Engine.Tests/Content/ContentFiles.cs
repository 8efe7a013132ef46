using Engine.Content;
using Engine.Objects;
using Engine.Tests.Drawing;

namespace Engine.Tests.Content;

/// <summary>A temporary content folder for one test, which also collects the errors that are logged.</summary>
public sealed class ContentFiles : IDisposable
{
    public ContentFiles() => Log.Written += RecordError;

    public string Folder { get; } = Directory.CreateTempSubdirectory("content_").FullName;

    /// <summary>The errors as the content's authors see them, without the folder's path.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>Writes a file and opens the content folder again.</summary>
    public ContentFiles With(string path, string text)
    {
        var file = Path.Combine(Folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        Assets.Open(Folder);
        return this;
    }

    /// <summary>Writes a drawing of the given size in picture units.</summary>
    public ContentFiles WithPicture(string name, int width, int height) =>
        With($"art/{name}.svg", ArtFolder.MakeSvg(width, height, $"""<rect width="{width}" height="{height}"/>"""));

    /// <summary>Writes templates and builds one of them.</summary>
    public SceneObject Build(string templates, string key = "Thing")
    {
        With("templates/test.json", templates);
        return Assets.Get<SceneObject>(key);
    }

    public void Dispose()
    {
        Log.Written -= RecordError;
        Assets.Open();
        Directory.Delete(Folder, recursive: true);
    }

    private void RecordError(LogLevel level, string text)
    {
        if (level == LogLevel.Error) lock (Errors) Errors.Add(text.Replace(Folder + Path.DirectorySeparatorChar, ""));
    }
}
