namespace Backend;

/// <summary>Thrown when the gallery rejects an upload. The message is sent to the client.</summary>
internal sealed class Refusal(string message) : Exception(message);
