namespace Engine.Platform;

/// <summary>A clipboard that other programs can't see.</summary>
internal sealed class OwnClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
