namespace Engine.Platform;

/// <summary>Gives access to the text in the clipboard.</summary>
public interface IClipboard
{
    string Text { get; set; }
}
