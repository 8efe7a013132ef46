namespace Engine.Platform;

/// <summary>A clipboard that other programs can't see.</summary>
internal sealed class PrivateClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
