namespace Game.GalleryClient;

/// <summary>The result of an upload or a download.</summary>
/// <param name="Message">A message for the player, or the gallery's response to a successful upload.</param>
/// <param name="IsDownloading">Whether it was a download.</param>
/// <param name="Retry">Tries again after an error; null if the scene contains too much for the gallery.</param>
/// <param name="Cancelled">Called when the player doesn't want to try again.</param>
/// <param name="IsGone">Whether the gallery has nothing usable under this id any more, so that trying again is no use.</param>
public sealed record TransferResult(
    string Message, bool IsError, bool IsDownloading = false, Action? Retry = null, Action? Cancelled = null, bool IsGone = false);
