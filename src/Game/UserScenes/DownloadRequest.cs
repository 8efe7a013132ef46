namespace Game.UserScenes;

/// <summary>Somebody needs content that may not be on this device yet.</summary>
/// <param name="key">An address, or a label that stands for many.</param>
/// <param name="onDownloaded">All of it is here.</param>
/// <param name="catalogPath">Where the catalogue is that lists it; empty if it is listed already.</param>
/// <param name="showUI">Whether the player is told.</param>
/// <param name="shouldSkipDownloadOverlay">Tells only of a failure.</param>
/// <param name="onError">It can't be had.</param>
public sealed record DownloadRequest(string key, Action? onDownloaded, string catalogPath, bool showUI, bool shouldSkipDownloadOverlay, Action? onError);
