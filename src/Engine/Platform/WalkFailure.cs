namespace Engine.Platform;

/// <summary>Thrown if a step of a walk fails or is unknown.</summary>
public sealed class WalkFailure(string message) : Exception(message);
