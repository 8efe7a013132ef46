/*
 * Pushes raw SDL events into the event queue and checks what the engine makes of them in the
 * static state of Pointer, Keys and Host, along with full screen, saved pictures and the end of a
 * failing game. Most tests send events with the helpers at the bottom, call RunFrame and then look
 * at that state. The queue and the state belong to the process and not to the test object, so
 * another test using them at the same time would interfere.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using Engine.Platform;
using SDL;
using static SDL.SDL3;

namespace Engine.Tests.Platform;

/// <summary>Tests a real window on a virtual display, so that it doesn't appear on the screen.</summary>
public sealed unsafe class WindowTests : IDisposable
{
    /// <summary>
    /// The initialiser runs before the constructor's body, so the headless game exists before the
    /// window is opened.
    /// </summary>
    private readonly HeadlessGame game = new();
    private readonly GameWindow window;
    private readonly WindowEvents events;

    public WindowTests()
    {
        // SDL picks its video driver when video starts, so the hint has to come before the window.
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy");
        window = new GameWindow("Play", new Vector2(800, 600));
        events = new WindowEvents(window, isScripted: false);
        // Handles the events that opening the window has queued, so that they don't mix with those
        // of the test.
        RunFrame();
    }

    public void Dispose()
    {
        window.Dispose();
        game.Dispose();
    }

    [Fact]
    public void Mouse_and_touch_positions_are_converted_to_game_pixels()
    {
        // The borders are (1000 - 720) / 2 = 140 pixels wide each.
        SDL_SetWindowSize(window.Handle, 1000, 300); // the game uses the 720 pixels in the middle
        window.Update();
        SendMouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 50, 100); // on the border
        SendFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 1, 0.5f, 0.5f);
        SendFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 2, 0.24f, 0.9f);
        RunFrame();
        // Finger 2 is at 0.24 * 1000 - 140 = 100 and, as game pixels count upwards, at 300 - 0.9 *
        // 300 = 30. The mouse press on the border makes no touch, and the pointer follows finger
        // 1.
        Assert.Equal(
            [new Touch(1, new Vector2(360, 150), TouchPhase.Began), new Touch(2, new Vector2(100, 30), TouchPhase.Began)], Pointer.Touches);
        Assert.Equal(new Vector2(360, 150), Pointer.Position);

        SendFinger(SDL_EventType.SDL_EVENT_FINGER_MOTION, 2, 0.14f, 0);
        SendFinger(SDL_EventType.SDL_EVENT_FINGER_UP, 1, 0.5f, 0.5f);
        RunFrame();
        // A lifted finger is still listed in the frame in which it ends. Finger 2 has moved to
        // 0.14 * 1000 - 140 = 0, exactly the left edge.
        Assert.Equal(
            [new Touch(1, new Vector2(360, 150), TouchPhase.Ended), new Touch(2, new Vector2(0, 300), TouchPhase.Moved)], Pointer.Touches);
    }

    [Fact]
    public void A_touch_just_beyond_the_edge_of_the_screen_is_accepted()
    {
        SendFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 1, 1.001f, 1.001f);
        RunFrame();
        // The finger is at about (800.8, 600.6) in the window, which is limited to the lower right
        // corner.
        Assert.Equal((true, new Vector2(800, 0)), (Pointer.WentDown, Pointer.Position));
    }

    [Fact]
    public void A_drag_beyond_the_edge_of_the_window_stays_at_the_edge()
    {
        SendMouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 50, 100);
        RunFrame();
        SendMouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, 1500, 100);
        RunFrame();
        Assert.Equal(new Vector2(800, 500), Pointer.Position);
        SendMouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 100, -300);
        RunFrame();
        // A height of -300 lies above the window, so y is limited to 600, the top in game pixels.
        Assert.Equal(new Vector2(100, 600), Pointer.Position);
    }

    /// <summary>Two fingers on a touch pad turn the wheel to the right when they want to see what is further on the right.</summary>
    [Fact]
    public void Turning_the_wheel_to_the_right_does_the_same_as_turning_it_down()
    {
        var sdlEvent = new SDL_Event { wheel = { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, x = 1 } };
        SDL_PushEvent(&sdlEvent);
        RunFrame();
        RunFrame();
        // A factor of 1 would mean no zoom, so the range ends just below it.
        Assert.InRange(Pointer.Pinch, 0.5, 0.99); // zooms out
    }

    [Fact]
    public void Hiding_the_window_pauses_the_game_and_cancels_presses()
    {
        SendMouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 50, 100);
        RunFrame();
        Assert.True(Pointer.IsDown);

        SDL_HideWindow(window.Handle);
        RunFrame();
        Assert.Equal((true, true), (Host.IsPaused, Pointer.WasCancelled));

        SDL_ShowWindow(window.Handle);
        RunFrame();
        // No button release was sent, yet the cancelled press doesn't come back with the window.
        Assert.Equal((false, false), (Host.IsPaused, Pointer.IsDown));
    }

    /// <summary>
    /// SDL keeps the screen saver off by default, so this holds only if it has been enabled again.
    /// </summary>
    [Fact]
    public void The_screen_can_turn_off_while_the_game_is_open() => Assert.True(SDL_ScreenSaverEnabled());

    [Fact]
    public void A_walk_keeps_running_while_the_window_is_hidden()
    {
        SDL_HideWindow(window.Handle);
        new WindowEvents(window, isScripted: true).Read();
        Assert.False(Host.IsPaused);
    }

    [Fact]
    public void Escape_reaches_the_game_and_F11_toggles_full_screen()
    {
        PressKey(SDL_Keycode.SDLK_ESCAPE);
        PressKey(SDL_Keycode.SDLK_F11);
        RunFrame();
        Assert.True(Keys.WentDown(Key.Escape));
        Assert.True(IsFullScreen);
        // The second press needs its own frame, as two in one frame could cancel each other out
        // before the first check.
        PressKey(SDL_Keycode.SDLK_F11);
        RunFrame();
        Assert.False(IsFullScreen);
    }

    [Fact]
    public void Closing_the_window_ends_the_game_also_while_a_walk_plays()
    {
        var sdlEvent = new SDL_Event { window = { type = SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED } };
        SDL_PushEvent(&sdlEvent);
        new WindowEvents(window, isScripted: true).Read();
        Assert.True(Host.IsQuitting);
    }

    [Fact]
    public void A_saved_picture_of_the_window_shows_the_game_without_its_borders()
    {
        SDL_SetWindowSize(window.Handle, 1000, 300);
        // The new size must be taken over and a frame drawn before there is a picture to save.
        window.Update();
        window.Draw();
        var file = Path.Combine(game.DataFolder, "seen.png");
        window.SavePicture(file);
        Assert.Equal(new Vector2(720, 300), Picture.FromFile(File.ReadAllBytes(file))!.Size);
    }

    /// <summary>Without a proper end, everything since the last save would be lost.</summary>
    [Fact]
    public void A_game_that_keeps_failing_still_raises_its_quitting_event()
    {
        using var instance = SingleInstance.TryAcquire(game.DataFolder)!;
        using var windowedGame = new WindowedGame(
            new PlainGame(""), new GameOptions { DataFolder = game.DataFolder }, instance, isScripted: true);
        var frames = 0;
        var quits = 0;
        GameLoop.Drawing = () =>
        {
            // Only the second frame succeeds. The expected 32 frames are one failure, one success
            // and 30 more failures in a row.
            if (frames++ != 1) throw new InvalidOperationException("a test");
        };
        Host.Quitting += () => quits++;

        windowedGame.Play(null);
        Assert.Equal((32, 1), (frames, quits));
    }

    private bool IsFullScreen => (SDL_GetWindowFlags(window.Handle) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;

    private void RunFrame()
    {
        // Events come first, so that the frame already sees their input.
        events.Read();
        game.RunFrame();
    }

    private static void SendMouse(SDL_EventType type, float x, float y)
    {
        // Also used for motion events: SDL stores x and y at the same place in both structures.
        var sdlEvent = new SDL_Event { button = { type = type, button = (byte)SDLButton.SDL_BUTTON_LEFT, x = x, y = y } };
        SDL_PushEvent(&sdlEvent);
    }

    /// <param name="x">The horizontal position as a share of the window's width; y is measured downwards.</param>
    private static void SendFinger(SDL_EventType type, ulong finger, float x, float y)
    {
        var sdlEvent = new SDL_Event { tfinger = { type = type, fingerID = (SDL_FingerID)finger, x = x, y = y } };
        SDL_PushEvent(&sdlEvent);
    }

    private static void PressKey(SDL_Keycode key)
    {
        var sdlEvent = new SDL_Event { key = { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = key, down = true } };
        SDL_PushEvent(&sdlEvent);
    }
}
