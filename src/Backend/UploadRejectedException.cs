namespace Backend;

/// <summary>Thrown when the gallery rejects an upload. The message is sent to the client.</summary>
internal sealed class UploadRejectedException(string message) : Exception(message);
