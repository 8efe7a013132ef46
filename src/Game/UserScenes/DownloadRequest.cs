namespace Game.UserScenes;

/// <summary>A request for content that may not be on this device yet.</summary>
/// <param name="key">The address of an asset, or a label that many assets share.</param>
/// <param name="onDownloaded">Called when all of it is on this device.</param>
/// <param name="catalogPath">The address of the catalogue that lists the content; empty if that is loaded already.</param>
/// <param name="showUI">Whether the player sees the progress and errors.</param>
/// <param name="shouldSkipDownloadOverlay">Whether the player sees only errors.</param>
/// <param name="onError">Called when the download has failed or was cancelled.</param>
public sealed record DownloadRequest(
    string key, Action? onDownloaded, string catalogPath, bool showUI, bool shouldSkipDownloadOverlay, Action? onError);
