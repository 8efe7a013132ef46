namespace Engine.Platform;

/// <summary>Thrown if a step of a walk fails or is unknown.</summary>
public sealed class WalkException(string message) : Exception(message);
