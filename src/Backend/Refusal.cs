namespace Backend;

/// <summary>The gallery doesn't take what was sent. The message tells the sender why.</summary>
internal sealed class Refusal(string message) : Exception(message);
