using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>The clipboard that all programs share.</summary>
internal sealed class SystemClipboard : IClipboard
{
    public string Text
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }
}
