namespace Game.Post;

/// <summary>How giving or fetching ended: the gallery's answer, or what went wrong.</summary>
/// <param name="Message">For the player; after a gift, the gallery's answer.</param>
/// <param name="IsDownloading">Something was fetched.</param>
/// <param name="Retry">Tries again, after an error; nothing if there is too much in it for the gallery.</param>
/// <param name="Cancelled">The player doesn't want to try again.</param>
/// <param name="IsUploadingScene">The gift has arrived.</param>
/// <param name="IsGone">The gallery doesn't have it any more, or nothing that can be read, and trying again won't help.</param>
public sealed record UploadEnd(string Message, bool IsError, bool IsDownloading = false, Action? Retry = null, Action? Cancelled = null, bool IsUploadingScene = false, bool IsGone = false);
