namespace Engine.Platform;

/// <summary>A walk can't go on: something isn't as its text says, or the text makes no sense.</summary>
public sealed class WalkFailure(string message) : Exception(message);
