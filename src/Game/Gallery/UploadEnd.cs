namespace Game.Gallery;

/// <summary>How an upload ended: the gallery's answer, or what went wrong.</summary>
public sealed record UploadEnd(string Message, bool IsError);
