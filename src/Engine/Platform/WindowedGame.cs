using System.Diagnostics;
using Engine.Audio;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Platform;

/// <summary>Runs the game in a window and with sound, played by people or by a walk.</summary>
internal sealed class WindowedGame : IDisposable
{
    private const int IconSize = 128;
    private const int IdleInterval = 50; // milliseconds between two checks for events while the game is paused
    private const int MaxFailures = Time.FrameRate; // in a row

    private readonly IGame game;
    private readonly GameOptions options;
    private readonly SingleInstance instance;
    private readonly GameWindow window;
    private readonly WindowEvents events;
    private readonly GameClock clock;
    private int failures;

    /// <exception cref="PlatformNotSupportedException">There is no display.</exception>
    public WindowedGame(IGame game, GameOptions options, SingleInstance instance, bool isScripted)
    {
        this.game = game;
        this.options = options;
        this.instance = instance;
        window = new GameWindow(game.Title, isScripted ? options.Size ?? GameOptions.DefaultSize : options.Size);
        events = new WindowEvents(window, isScripted);
        clock = new GameClock(() => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency, GameWindow.Sleep);
        Time.UseClock(() => clock.Real);
        AudioDevice.Open();
        Host.Paused += AudioDevice.Pause;
        Host.Resumed += AudioDevice.Resume;
        GameLoop.Drawing = window.Draw;
        Session.Begin(game, options with { Size = Screen.Size }, isScripted ? Devices.UseStandIns : () => Devices.UseReal(window));
        if (Assets.Exists<Picture>(game.Icon)) ShowIcon(Assets.Get<Picture>(game.Icon));
    }

    /// <summary>Runs the game until the player quits or the walk is over.</summary>
    public void Play(Walk? walk)
    {
        while (!Host.IsQuitting)
        {
            var frameTime = clock.WaitForFrame();
            window.Update();
            events.Read();
            if (instance.TryReadMessage() is { } link) HandleSecondStart(link);
            if (Host.IsPaused) Idle();
            else
            {
                walk?.Advance();
                if (walk is { IsOver: true }) Host.Quit();
                else
                {
                    var start = ThreadTime.Now;
                    RunFrame(frameTime);
                    walk?.LogLongFrame(ThreadTime.Now - start);
                }
            }
        }
        // The window stays open until everything is saved.
        Host.SaveBeforeQuitting();
    }

    /// <summary>Saves a screenshot as a PNG file.</summary>
    public void SavePicture(string file) => window.SavePicture(Path.Combine(options.PictureFolder, file));

    public void Dispose()
    {
        PictureDialog.CloseWithGame();
        AudioDevice.Close();
        window.Dispose();
    }

    /// <summary>
    /// Runs a frame. An exception in the engine itself ends only this frame; after too many in a row, the game saves and quits.
    /// </summary>
    private void RunFrame(float seconds)
    {
        try
        {
            GameLoop.RunFrame(seconds);
            failures = 0;
        }
        catch (Exception failure)
        {
            Log.Failure("GameLoop", failure);
            if (++failures == MaxFailures) Host.Quit();
        }
    }

    /// <summary>Handles a second start of the game: shows the window, and follows the link if there is one.</summary>
    private void HandleSecondStart(string link)
    {
        window.BringToFront();
        if (link.Length > 0) game.Follow(link);
    }

    private void ShowIcon(Picture picture)
    {
        using var icon = new SKBitmap(new SKImageInfo(IconSize, IconSize, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using var canvas = new SKCanvas(icon);
        canvas.Scale(IconSize / Math.Max(picture.Size.X, picture.Size.Y));
        canvas.Translate(Math.Max(picture.Size.Y - picture.Size.X, 0) / 2, Math.Max(picture.Size.X - picture.Size.Y, 0) / 2);
        ((ITextureSource)picture).Paint(canvas);
        window.SetIcon(icon);
    }

    private void Idle()
    {
        if (events.NeedsRedraw) window.Draw();
        Thread.Sleep(IdleInterval);
    }
}
