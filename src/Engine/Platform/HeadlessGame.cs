using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using Engine.Storage;

namespace Engine.Platform;

/// <summary>
/// The whole game without a window: frames of exactly 1/30 s, as fast as the machine can, played by code the way a child would.
/// One at a time; the next one finds everything as if the program had just been started.
/// </summary>
public sealed class HeadlessGame : IDisposable
{
    private const float FrameTime = 1f / Time.FrameRate;

    private readonly bool ownsData;
    private double realTime;

    /// <summary>Starts the game and runs its first frame.</summary>
    /// <param name="game">The game's rules; none, and no first scene, if null.</param>
    public HeadlessGame(IGame? game = null, GameOptions? options = null)
    {
        options ??= new GameOptions();
        Game = game ?? new PlainGame("");
        ownsData = options.DataFolder is null;
        DataFolder = options.DataFolder ?? Directory.CreateTempSubdirectory("play").FullName;
        Storage.DataFolder.Open(DataFolder);
        Time.UseClock(() => realTime);
        Screen.Size = options.Size;
        Assets.Open(options.ContentFolders);
        Scenes.Source = new SceneSource();
        Game.Start(options.Link);
        if ((options.Scene ?? Game.FirstScene) is { Length: > 0 } first) Scenes.Load(first);
        RunFrame();
    }

    public IGame Game { get; }

    /// <summary>Where this game keeps its data. Unless given, it is a new folder that goes with the game.</summary>
    public string DataFolder { get; }

    /// <summary>One frame. What is being loaded arrives first, without any time passing.</summary>
    public void RunFrame()
    {
        Loads.WaitForAll();
        realTime += FrameTime;
        GameLoop.RunFrame(FrameTime);
    }

    /// <summary>As many frames as these seconds hold.</summary>
    public void Run(double seconds)
    {
        for (var frame = Math.Round(seconds * Time.FrameRate); frame > 0; frame--) RunFrame();
    }

    /// <summary>Runs frames until the condition holds; fails if that takes longer than the limit.</summary>
    public void RunUntil(Func<bool> condition, double limit = 30)
    {
        for (var end = realTime + limit; !condition(); RunFrame())
            if (realTime > end) throw new TimeoutException($"Waited {limit} seconds in vain");
    }

    /// <summary>Moves the mouse to a pixel, from the lower left.</summary>
    public void MoveTo(Vector2 pixel) => Pointer.Move(Pointer.Mouse, pixel);

    /// <summary>Presses the mouse at a pixel, from the lower left.</summary>
    public void Press(Vector2 pixel) => Pointer.Press(Pointer.Mouse, pixel);

    public void Release() => Pointer.Release(Pointer.Mouse, Pointer.Position);

    public void Dispose()
    {
        if (ownsData) Directory.Delete(DataFolder, true);
    }
}
