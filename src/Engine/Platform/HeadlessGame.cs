using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Platform;

/// <summary>
/// The whole game without a window: frames of exactly 1/30 s, as fast as the machine can, played by code the way a child would.
/// One at a time: the next one ends the last, and finds everything as if the program had just been started.
/// </summary>
public sealed class HeadlessGame : IDisposable
{
    private const float FrameTime = 1f / Time.FrameRate;

    private static HeadlessGame? running;

    private readonly GameOptions options;
    private readonly StaticState freshState;
    private readonly List<string> complaints = [];
    private readonly bool ownsData;
    private double realTime;
    private int starts;

    /// <summary>Starts the game and runs its first frame.</summary>
    /// <param name="game">Without one, only what the scenes' content does by itself happens.</param>
    public HeadlessGame(IGame? game = null, GameOptions? options = null)
    {
        running?.Dispose(); // left behind by a test that failed before it could
        Game = game ?? new PlainGame("");
        ownsData = options?.DataFolder is null;
        DataFolder = options?.DataFolder ?? Directory.CreateTempSubdirectory("play").FullName;
        this.options = (options ?? new GameOptions()) with { DataFolder = DataFolder };
        freshState = StaticState.FreshFor(Game);
        try { Begin(); }
        catch
        {
            Dispose();
            throw;
        }
    }

    public IGame Game { get; }

    /// <summary>Where this game keeps its data. Unless given, it is a new folder that goes with the game.</summary>
    public string DataFolder { get; }

    /// <summary>All warnings and errors of the log so far.</summary>
    public IReadOnlyList<string> Complaints => complaints;

    /// <summary>One frame. What is being loaded arrives first, without any time passing, unless it comes from afar.</summary>
    public void RunFrame()
    {
        ObjectDisposedException.ThrowIf(running != this, this);
        Loads.WaitForAll(TimeSpan.FromSeconds(FrameTime));
        realTime += FrameTime;
        GameLoop.RunFrame(FrameTime);
    }

    /// <summary>As many frames as these seconds hold.</summary>
    public void Run(double seconds)
    {
        for (var frames = Math.Round(seconds * Time.FrameRate); frames > 0; frames--) RunFrame();
    }

    /// <summary>Runs frames until something is so; fails if that takes longer than the limit.</summary>
    public void RunUntil(Func<bool> isSo, double limit = 30)
    {
        for (var end = realTime + limit; !isSo(); RunFrame())
            if (realTime > end) throw new TimeoutException($"Waited {limit} seconds in vain");
    }

    /// <summary>Plays a walk: the same text that <c>./play --walk</c> takes. A restart in it restarts the game here.</summary>
    /// <exception cref="WalkFailure">The game isn't as the text says.</exception>
    public void Play(string walk)
    {
        for (var first = 0; ;)
        {
            var steps = new Walk(walk, Game, SavePicture, first);
            Play(steps);
            if (steps.RestartStep is not { } next) return;
            Restart();
            first = next;
        }
    }

    /// <summary>Moves the mouse to a pixel, from the lower left.</summary>
    public void MoveTo(Vector2 pixel) => Pointer.Move(Pointer.Mouse, pixel);

    /// <summary>Presses the mouse at a pixel, from the lower left.</summary>
    public void Press(Vector2 pixel) => Pointer.Press(Pointer.Mouse, pixel);

    /// <summary>Strikes a key.</summary>
    public void Press(Key key) => Keys.Press(key);

    public void Release() => Pointer.Release(Pointer.Mouse, Pointer.Position);

    /// <summary>Gives the window another size, as when a player pulls at its corner.</summary>
    public void Resize(Vector2 pixels) => Screen.Size = pixels;

    /// <summary>The player turns to another window: whatever is pressed is let go, and the game is told to pause.</summary>
    public void Pause() => Host.Pause();

    /// <summary>The player comes back.</summary>
    public void Resume() => Host.Resume();

    /// <summary>What a player would see now. The caller disposes it.</summary>
    public SKBitmap TakePicture()
    {
        var picture = new SKBitmap((int)Screen.Size.X, (int)Screen.Size.Y);
        using var canvas = new SKCanvas(picture);
        Renderer.Render(canvas);
        return picture;
    }

    /// <summary>Saves what a player would see now as a PNG file.</summary>
    public void SavePicture(string file)
    {
        using var picture = TakePicture();
        PictureFile.Save(picture, Path.Combine(options.PictureFolder, file));
    }

    /// <summary>Says goodbye as when a player quits, so that everything is saved.</summary>
    public void Quit() => Host.SayGoodbye();

    /// <summary>Quits as a player would, and starts anew on the same data.</summary>
    public void Restart()
    {
        Quit();
        End();
        Begin();
    }

    /// <summary>Ends at once, like a program that is killed: nothing more is saved.</summary>
    public void Dispose()
    {
        if (running != this) return;
        End();
        if (ownsData) Directory.Delete(DataFolder, true);
    }

    /// <summary>Plays a walk to its end, up to a restart, or until the game quits.</summary>
    internal void Play(Walk walk)
    {
        for (walk.Advance(); !walk.IsOver && !Host.IsQuitting; walk.Advance()) RunFrame();
    }

    private void Begin()
    {
        running = this;
        realTime = 0;
        Time.UseClock(() => realTime);
        Chance.Dice = new Random(starts++);
        Log.Written += Listen;
        Session.Begin(Game, options, Devices.UseStandIns);
        RunFrame();
    }

    private void End()
    {
        Loads.WaitForAll();
        Renderer.Release();
        freshState.PutBack();
        running = null;
    }

    private void Listen(LogLevel level, string text)
    {
        if (level == LogLevel.Info) return;
        complaints.Add(text);
        Console.Error.WriteLine($"{level}: {text}");
    }
}
