/*
 * Turns static requests into routines on the component of the open scene. A request travels
 * through a static event to each living downloader, which loads a catalogue if one is named, asks
 * for the size, downloads, and ends in either success or failure. The wait overlay covers the time
 * until the progress overlay takes over or the request ends. Callbacks that still wait for their
 * content are kept in one list that all requests of the component share.
 */
using Engine.Content;
using Engine.Objects;
using Game.App.Screens;
using Overlay = Trellum.UI.Overlay;

namespace Game.UserScenes;

/// <summary>Downloads content on request and shows the progress. Each scene in which content can be requested needs one.</summary>
[NotForPacks]
public sealed class AddressableDownloader : Component, IDialog
{
    [Setup] private AddressableDownloadOverlay addressableDownloadOverlay = null!;
    [Setup] private Overlay pleaseWaitOverlay = null!;
    [Setup] private Overlay errorOverlay = null!;

    private readonly List<Action> currentOnDownloadEvents = [];

    public static event Action<DownloadRequest>? OnDownloadRequestedEvent;

    public static event Action? OnErrorEvent;

    /// <summary>The content network that everything is downloaded from.</summary>
    public static IContentNetwork Network { get; set; } = new HttpContentNetwork();

    Overlay? IDialog.Panel => pleaseWaitOverlay;

    protected override void OnCreated()
    {
        OnDownloadRequestedEvent += ActuallyDownload;
        OnErrorEvent += _ShowErrorOverlay;
    }

    /// <summary>
    /// The events are static and outlive the scene, so without this a destroyed component would
    /// still be called.
    /// </summary>
    protected override void OnDestroyed()
    {
        OnDownloadRequestedEvent -= ActuallyDownload;
        OnErrorEvent -= _ShowErrorOverlay;
    }

    /// <summary>
    /// Asks the downloader of the open scene for content; in a scene without one, neither callback is ever called.
    /// See <see cref="DownloadRequest"/> for the parameters.
    /// </summary>
    public static void DownloadAddressableAsset(
        string key, Action? onDownloaded = null, string catalogPath = "", bool showUI = true, bool shouldSkipDownloadOverlay = false,
        Action? onError = null) =>
        OnDownloadRequestedEvent.Raise(new DownloadRequest(key, onDownloaded, catalogPath, showUI, shouldSkipDownloadOverlay, onError));

    public static void ShowErrorOverlay() => OnErrorEvent.Raise();

    /// <summary>Does nothing: the player can't dismiss the wait overlay.</summary>
    void IDialog.Close() { }

    private void ActuallyDownload(DownloadRequest request) => StartRoutine(Fetch(request));

    private void _ShowErrorOverlay()
    {
        pleaseWaitOverlay.Dismiss();
        errorOverlay.Show();
    }

    private IEnumerator<Wait> Fetch(DownloadRequest request)
    {
        // Overlapping requests with an equal callback share one entry, and the first to end takes
        // it out, so it isn't called twice for them.
        if (request.onDownloaded is { } callback && !currentOnDownloadEvents.Contains(callback)) currentOnDownloadEvents.Add(callback);
        var showsProgress = request is { showUI: true, shouldSkipDownloadOverlay: false };
        if (showsProgress) pleaseWaitOverlay.Show();
        if (!string.IsNullOrWhiteSpace(request.catalogPath))
        {
            var catalogue = Network.LoadCatalogue(request.catalogPath);
            yield return catalogue;
            if (catalogue.HasFailed)
            {
                Fail(request, isCancelled: false);
                yield break;
            }
            var size = Network.FindDownloadSize(request.key);
            yield return size;
            // A known size of 0 means no progress overlay, and the wait overlay stays until the
            // end. If the size can't be found, progress is shown even where the request wanted to
            // skip it, as long as it allows UI at all.
            showsProgress = request.showUI && (size.HasFailed || (showsProgress && size.Result > 0));
        }
        var download = new Download(cancellation => Network.Download(request.key, cancellation));
        if (showsProgress) yield return Wait.Frame; // by then, content that is already on this computer is ready
        if (showsProgress && !download.IsDone)
        {
            pleaseWaitOverlay.Dismiss();
            addressableDownloadOverlay.Show(download);
        }
        yield return Wait.Until(() => download.IsDone);
        // A cancelled download takes the failure path too, but its flag keeps the error overlay
        // away.
        if (download.HasFailed) Fail(request, download.IsCancelled);
        else Succeed(request);
    }

    private void Succeed(DownloadRequest request)
    {
        if (request.showUI) HideAll();
        // Removal comes before the call, so a callback that requests the same content again is
        // entered anew.
        if (request.onDownloaded is { } callback && currentOnDownloadEvents.Remove(callback)) callback.Raise();
    }

    private void Fail(DownloadRequest request, bool isCancelled)
    {
        if (request.showUI)
        {
            HideAll();
            if (!isCancelled) errorOverlay.Show();
        }
        if (request.onDownloaded is { } callback) currentOnDownloadEvents.Remove(callback);
        // Runs after a cancel as well, and also without UI, where it is the only sign of failure.
        request.onError.Raise();
    }

    private void HideAll()
    {
        addressableDownloadOverlay.Dismiss();
        pleaseWaitOverlay.Dismiss();
    }
}
