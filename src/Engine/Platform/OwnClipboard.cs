namespace Engine.Platform;

/// <summary>A clipboard for this game alone.</summary>
internal sealed class OwnClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
