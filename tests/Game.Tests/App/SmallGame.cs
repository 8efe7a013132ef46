using System.Numerics;
using System.Text;
using Engine.Objects;
using Engine.Platform;

namespace Game.Tests.App;

/// <summary>The game with a content folder of its own, whose few scenes are written by a test.</summary>
internal sealed class SmallGame : IDisposable
{
    private const int SampleRate = 8000;

    // Templates for all scenes: a camera, and a canvas on which a unit is a pixel.
    private const string Stage = """
        "stage": { "#Camera": { "at": [0, 0, -10], "Camera": {} }, "#Screen": { "Canvas": {} } },
        "button": { "size": [100, 100], "Image": {}, "Button": {} }
        """;

    // An invisible loading screen that takes as long as the real one.
    private const string Curtain = """
        {
          "Curtain": {
            "any": { "Start": "Close", "Loop": "Wait", "End": "Open" },
            "Wait": {},
            "Close": { "time": 0.85, "then": "Wait", "calls": [[0.85, "LoadingScreen.OnShow"]] },
            "Open": { "time": 0.95, "calls": [[0.95, "LoadingScreen.ActuallyHide"]] }
          }
        }
        """;

    private readonly string folder = Directory.CreateTempSubdirectory("small_").FullName;
    private readonly HeadlessGame game;

    /// <param name="scene">The first scene as JSON; its name is "Here".</param>
    /// <param name="templates">Templates in addition to those in <see cref="Stage"/>.</param>
    /// <param name="otherScenes">Names and JSON of other scenes.</param>
    public SmallGame(
        string scene, string templates = "", string assets = "{}", Vector2? size = null, params (string Name, string Text)[] otherScenes)
    {
        Write("templates/all.json", $"{{ {templates}{(templates == "" ? "" : ",")} {Stage} }}");
        Write("assets/all.json", assets);
        Write("animations/all.json", Curtain);
        foreach (var (name, text) in otherScenes.Prepend(("Here", scene))) Write($"scenes/{name}.json", text);
        Write(
            "art/white.svg",
            """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect width="100" height="100" fill="#fff"/></svg>""");
        Write("sounds/effects/beep.wav", CreateSilence(0.2));
        Write("sounds/music/tune.wav", CreateSilence(1));
        Write("sounds/music/fanfare.wav", CreateSilence(0.5));
        game = new HeadlessGame(
            new DollsHouse(), new GameOptions { Scene = "Here", ContentFolders = [folder], Size = size ?? new Vector2(1920, 1080) });
        game.RunFrame();
        if (Problems.Count == 0) return;
        Dispose();
        throw new ArgumentException(string.Join('\n', Problems));
    }

    public IReadOnlyList<string> Problems => game.Problems;

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>Returns the first component of a type, active or not; if there is a name, only of objects with that name.</summary>
    public T Get<T>(string? name = null) where T : Component =>
        Scenes.All<T>(inactiveToo: true).Find(component => name is null || component.Name == name)!;

    /// <summary>Plays steps in the language of walks.</summary>
    public void Play(string walk) => game.Play(walk);

    public void Run(double seconds) => game.Run(seconds);

    public void RunFrames(int frames = 1)
    {
        for (; frames > 0; frames--) game.RunFrame();
    }

    public void Press(Vector2 pixel) => game.Press(pixel);

    public void Press(Vector2 pixel, long finger) => game.Press(pixel, finger);

    public void MoveTo(Vector2 pixel) => game.MoveTo(pixel);

    public void Release() => game.Release();

    public void Release(long finger) => game.Release(finger);

    public void Resize(Vector2 pixels) => game.Resize(pixels);

    public void Pause() => game.Pause();

    public void Resume() => game.Resume();

    /// <summary>Quits the game and starts it again with the same data.</summary>
    public void Restart()
    {
        game.Restart();
        game.RunFrame();
    }

    private void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    private void Write(string path, byte[] content)
    {
        var file = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }

    private static byte[] CreateSilence(double seconds)
    {
        var size = (int)(seconds * SampleRate) * sizeof(short);
        using var wave = new MemoryStream();
        using var writer = new BinaryWriter(wave);
        writer.Write("RIFF"u8);
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1); // uncompressed
        writer.Write((short)1); // one channel
        writer.Write(SampleRate);
        writer.Write(SampleRate * sizeof(short));
        writer.Write((short)sizeof(short));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(size);
        writer.Write(new byte[size]);
        return wave.ToArray();
    }
}
