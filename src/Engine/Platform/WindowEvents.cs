using System.Numerics;
using Engine.Audio;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>Passes the events of the window and of devices to the game.</summary>
/// <param name="isScripted">Whether a walk plays, so that the real mouse and keyboard are ignored.</param>
internal sealed unsafe class WindowEvents(GameWindow window, bool isScripted)
{
    private bool hadFocus;

    /// <summary>Whether the window has to be drawn again even if the game is paused.</summary>
    public bool NeedsRedraw { get; private set; }

    public void Read()
    {
        NeedsRedraw = false;
        DisplayConnection.Check();
        SDL_Event sdlEvent;
        while (SDL_PollEvent(&sdlEvent)) Handle(sdlEvent);
        hadFocus |= window.HasFocus;
        // Some desktops never give a window the focus, so a missing focus only counts after the window had it.
        var isAway = !isScripted && (window.IsHidden || (hadFocus && !window.HasFocus));
        if (isAway == Host.IsPaused) return;
        if (isAway) Host.Pause();
        else Host.Resume();
    }

    private void Handle(SDL_Event sdlEvent)
    {
        switch (sdlEvent.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_TERMINATING:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                Host.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                NeedsRedraw = true;
                break;
            case SDL_EventType.SDL_EVENT_CAMERA_DEVICE_ADDED:
                Devices.RefreshCameras();
                break;
            case SDL_EventType.SDL_EVENT_CAMERA_DEVICE_REMOVED:
                Webcam.OnDeviceRemoved(sdlEvent.cdevice.which);
                Devices.RefreshCameras();
                break;
            case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED when !sdlEvent.adevice.recording:
                AudioDevice.OnDeviceAdded();
                break;
            case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED:
                AudioDevice.OnDeviceRemoved();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when sdlEvent.key.key == SDL_Keycode.SDLK_F11 && !sdlEvent.key.repeat:
                window.ToggleFullScreen();
                break;
            default:
                if (!isScripted) HandleInput(sdlEvent);
                break;
        }
    }

    private void HandleInput(SDL_Event sdlEvent)
    {
        switch (sdlEvent.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                Pointer.Move(Pointer.Mouse, KeepInView(window.ToPixel(sdlEvent.motion.x, sdlEvent.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when sdlEvent.button.Button == SDLButton.SDL_BUTTON_LEFT:
                Press(Pointer.Mouse, window.ToPixel(sdlEvent.button.x, sdlEvent.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when sdlEvent.button.Button == SDLButton.SDL_BUTTON_LEFT:
                Pointer.Release(Pointer.Mouse, KeepInView(window.ToPixel(sdlEvent.button.x, sdlEvent.button.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // A sideways turn is positive to the right, which is forwards. Some systems also report one while Shift is held.
                Wheel.Roll(sdlEvent.wheel.y - sdlEvent.wheel.x,
                    (SDL_GetModState() & (SDL_Keymod.SDL_KMOD_SHIFT | SDL_Keymod.SDL_KMOD_CTRL)) != 0);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION
                or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                HandleTouch(sdlEvent.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                HandleKey(sdlEvent.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                TextInput.Type(sdlEvent.text.GetText() ?? "");
                break;
        }
    }

    /// <summary>Presses the pointer, unless it is on the borders beside the game.</summary>
    private static void Press(long finger, Vector2 position)
    {
        if (new Bounds(default, Screen.Size).Contains(position)) Pointer.Press(finger, position);
    }

    /// <summary>Returns the nearest position within the game, so that nothing can be dropped beside it, where it can't be seen.</summary>
    private static Vector2 KeepInView(Vector2 position) => Vector2.Clamp(position, Vector2.Zero, Screen.Size);

    private void HandleTouch(SDL_TouchFingerEvent touch)
    {
        // The touch pads of laptops also move the mouse, so their touches are ignored.
        if (SDL_GetTouchDeviceType(touch.touchID) is SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE
            or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE)
            return;
        int width, height;
        SDL_GetWindowSize(window.Handle, &width, &height);
        // A finger that comes in over the edge of the screen is slightly outside at first.
        var position = window.ToPixel(Math.Clamp(touch.x, 0, 1) * width, Math.Clamp(touch.y, 0, 1) * height);
        var finger = (long)((ulong)touch.fingerID & long.MaxValue);
        switch (touch.type)
        {
            case SDL_EventType.SDL_EVENT_FINGER_DOWN: Press(finger, position); break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION: Pointer.Move(finger, KeepInView(position)); break;
            case SDL_EventType.SDL_EVENT_FINGER_UP: Pointer.Release(finger, KeepInView(position)); break;
            default: Pointer.Cancel(finger); break;
        }
    }

    private static void HandleKey(SDL_KeyboardEvent key)
    {
        switch (key.key)
        {
            case SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK when !key.repeat:
                Keys.Press(Key.Escape);
                break;
            case SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER when !key.repeat:
                Keys.Press(Key.Enter);
                break;
            case SDL_Keycode.SDLK_LEFT:
                Keys.Press(Key.Left);
                break;
            case SDL_Keycode.SDLK_RIGHT:
                Keys.Press(Key.Right);
                break;
            case SDL_Keycode.SDLK_BACKSPACE:
                TextInput.Type("\b");
                break;
            case SDL_Keycode.SDLK_A when IsCommand(key):
                Keys.Press(Key.SelectAll);
                break;
            case SDL_Keycode.SDLK_V when IsCommand(key):
                TextInput.Type(Devices.Clipboard.Text);
                break;
        }
    }

    private static bool IsCommand(SDL_KeyboardEvent key) => (key.mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI)) != 0;
}
