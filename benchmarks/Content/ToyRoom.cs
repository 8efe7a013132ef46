/*
 * Writes a small content folder into a temporary directory: the built art and animations, a
 * template for each sample picture, and a scene that places the toys. The JSON is put together as
 * text, and the scene refers to the templates by the names they get here, so both loops have to
 * use the same list of names. Dispose deletes the folder, so a game that reads from it should be
 * closed first.
 */
using System.Text;
using Benchmarks.Drawing;

namespace Benchmarks.Content;

/// <summary>A content folder with one scene full of toys that are built like those of the game.</summary>
internal sealed class ToyRoom : IDisposable
{
    public const string Name = "ToyRoom";

    private readonly string folder = Directory.CreateTempSubdirectory("toys").FullName;

    public ToyRoom(int toys)
    {
        Write("art.pack", File.ReadAllBytes(Repository.Find("build/content/art.pack")));
        Write("animations/things.json", File.ReadAllBytes(Repository.Find("build/content/animations/things.json")));

        // The outer brace stays open here. Each template adds itself with a leading comma, and the
        // brace is closed when the file is written; the scene below works the same way.
        var templates = new StringBuilder("""
            {
              "toy": {
                "Box": {}, "Body": {}, "Animator": { "controllers": ["Thing"] },
                "#Foot": { "scale": [0.7, 0.7], "#Shadow": { "Sprite": { "picture": "room/wall/shadow" } } },
                "#Main": { "Sprite": {} }
              }
            """);
        foreach (var picture in SampleItems.Names)
            templates.Append($$""", "toy-{{picture}}": { "extends": "toy", "picture": "room/things/{{picture}}" }""");
        Write("templates/toys.json", Encoding.UTF8.GetBytes($"{templates}}}"));

        var scene = new StringBuilder("""{ "#Camera": { "at": [0, 0, -10], "Camera": {} }""");
        for (var i = 0; i < toys; i++)
        {
            var name = SampleItems.Names[i % SampleItems.Names.Length];
            // Fills rows of 20 from x -10 to 9, and ten rows from y -5 to 4. Toy 45 stands at (-5,
            // -3); from toy 200 on, the places repeat.
            scene.Append($$""", "#Toy{{i}}": { "extends": "toy-{{name}}", "at": [{{i % 20 - 10}}, {{i / 20 % 10 - 5}}] }""");
        }
        Write($"scenes/{Name}.json", Encoding.UTF8.GetBytes($"{scene}}}"));
    }

    /// <summary>The content folders to start a game with.</summary>
    public string[] Folders => [folder];

    public void Dispose() => Directory.Delete(folder, true);

    private void Write(string file, byte[] content)
    {
        var path = Path.Combine(folder, file);
        // The file name may contain subfolders, which don't exist in the new directory yet.
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, content);
    }
}
