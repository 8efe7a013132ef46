using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Platform;

/// <summary>
/// Runs the game without a window for tests and walks, in frames of exactly 1/30 s that follow each other as fast as possible.
/// Only one can exist at a time: a new one ends the previous one, and starts as if in a new process.
/// </summary>
public sealed class HeadlessGame : IDisposable
{
    private const float FrameTime = 1f / Time.FrameRate;

    private static HeadlessGame? running;

    private readonly GameOptions options;
    private readonly StaticState freshState;
    private readonly List<string> problems = [];
    private readonly bool isDataFolderTemporary;
    private double realTime;
    private int startCount;

    /// <summary>Starts the game and runs its first frame.</summary>
    /// <param name="game">The game; null only runs the content of the scenes.</param>
    public HeadlessGame(IGame? game = null, GameOptions? options = null)
    {
        running?.Dispose(); // from a test that failed before disposing it
        Game = game ?? new PlainGame("");
        isDataFolderTemporary = options?.DataFolder is null;
        DataFolder = options?.DataFolder ?? Directory.CreateTempSubdirectory("play").FullName;
        this.options = (options ?? new GameOptions()) with { DataFolder = DataFolder };
        freshState = StaticState.GetInitialState(Game);
        try { Begin(); }
        catch
        {
            Dispose();
            throw;
        }
    }

    public IGame Game { get; }

    /// <summary>The data folder. Unless it is given, it is a temporary one that is deleted with the game.</summary>
    public string DataFolder { get; }

    /// <summary>All warnings and errors logged so far.</summary>
    public IReadOnlyList<string> Problems => problems;

    /// <summary>Waits for all loads, but not much for long ones such as downloads, and runs a frame.</summary>
    public void RunFrame()
    {
        ObjectDisposedException.ThrowIf(running != this, this);
        Loads.WaitForAll(TimeSpan.FromSeconds(FrameTime));
        realTime += FrameTime;
        GameLoop.RunFrame(FrameTime);
    }

    /// <summary>Runs the frames of this time.</summary>
    public void Run(double seconds)
    {
        for (var frames = Math.Round(seconds * Time.FrameRate); frames > 0; frames--) RunFrame();
    }

    /// <summary>Runs frames until the condition is met. Throws if that takes longer than the limit in seconds.</summary>
    public void RunUntil(Func<bool> condition, double limit = 30)
    {
        for (var end = realTime + limit; !condition(); RunFrame())
            if (realTime > end) throw new TimeoutException($"The condition wasn't met within {limit} seconds");
    }

    /// <summary>
    /// Plays a walk: the text of a file for <c>./play --walk</c>. Its step "restart" restarts the game within this process.
    /// </summary>
    /// <exception cref="WalkException">A step has failed.</exception>
    public void Play(string text)
    {
        var firstStep = 0;
        while (true)
        {
            var walk = new Walk(text, Game, SavePicture, firstStep);
            Play(walk);
            if (walk.RestartStep is not { } nextStep) return;
            Restart();
            firstStep = nextStep;
        }
    }

    /// <summary>Moves the mouse or a finger to a pixel, from the lower left.</summary>
    public void MoveTo(Vector2 pixel, long finger = Pointer.Mouse) => Pointer.Move(finger, pixel);

    /// <summary>Presses the mouse or a finger at a pixel, from the lower left.</summary>
    public void Press(Vector2 pixel, long finger = Pointer.Mouse) => Pointer.Press(finger, pixel);

    /// <summary>Presses a key.</summary>
    public void Press(Key key) => Keys.Press(key);

    public void Release(long finger = Pointer.Mouse) => Pointer.Release(finger, Pointer.Position);

    /// <summary>Changes the size as if the player resized the window.</summary>
    public void Resize(Vector2 pixels) => Screen.Size = pixels;

    /// <summary>Pauses the game as if the player switched to another window. Pressed pointers are released.</summary>
    public void Pause() => Host.Pause();

    /// <summary>Resumes the game as if the player came back to its window.</summary>
    public void Resume() => Host.Resume();

    /// <summary>Returns a screenshot, which the caller has to dispose.</summary>
    public SKBitmap TakePicture()
    {
        var picture = new SKBitmap((int)Screen.Size.X, (int)Screen.Size.Y);
        using var canvas = new SKCanvas(picture);
        Renderer.Render(canvas);
        return picture;
    }

    /// <summary>Saves a screenshot as a PNG file.</summary>
    public void SavePicture(string file)
    {
        using var picture = TakePicture();
        PictureFile.Save(picture, Path.Combine(options.PictureFolder, file));
    }

    /// <summary>Saves everything as if the player quit the game.</summary>
    public void Quit() => Host.SaveBeforeQuitting();

    /// <summary>Quits the game and starts it again with the same data.</summary>
    public void Restart()
    {
        Quit();
        End();
        Begin();
    }

    /// <summary>Ends the game without saving, as if its process were killed.</summary>
    public void Dispose()
    {
        if (running != this) return;
        End();
        if (isDataFolderTemporary) Directory.Delete(DataFolder, true);
    }

    /// <summary>Plays a walk until it ends or asks for a restart, or the game quits.</summary>
    internal void Play(Walk walk)
    {
        for (walk.Advance(); !walk.IsOver && !Host.IsQuitting; walk.Advance()) RunFrame();
    }

    private void Begin()
    {
        running = this;
        realTime = 0;
        Time.UseClock(() => realTime);
        GameRandom.Shared = new Random(startCount++);
        Log.Written += OnLogWritten;
        Session.Begin(Game, options, Devices.UseStandIns);
        RunFrame();
    }

    private void End()
    {
        Loads.WaitForAll();
        Renderer.Release();
        freshState.Restore();
        running = null;
    }

    private void OnLogWritten(LogLevel level, string text)
    {
        if (level == LogLevel.Info) return;
        problems.Add(text);
        Console.Error.WriteLine($"{level}: {text}");
    }
}
