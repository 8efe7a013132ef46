namespace Engine.Platform;

/// <summary>What was copied last, here or in another program.</summary>
public interface IClipboard
{
    string Text { get; set; }
}
