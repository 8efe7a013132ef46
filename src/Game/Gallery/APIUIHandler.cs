using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Gallery;

/// <summary>
/// Something from the gallery from close by: its picture, the way that it comes, and the door to it. A snail walks as long as something is under way.
/// For gifts it opens by itself, and shows how they go.
/// </summary>
public sealed class APIUIHandler : Component, IDialog
{
    private const float HalfWay = 2; // seconds until the snail has gone half of what is left

    [Setup] private bool isForGifts;
    [Setup] private Label overlayMessageText = null!;
    [Setup] private Image displayImage = null!;
    [Setup] private Button downloadButton = null!;
    [Setup] private Button doneButton = null!;
    [Setup] private Button retryButton = null!;
    [Setup] private Button uploadOverlayCancelButton = null!;
    [Setup] private SceneObject uploadingGameObject = null!;
    [Setup] private SceneObject road = null!;
    [Setup] private SceneObject snail = null!;

    private Trellum.UI.Overlay overlay = null!;
    private Action? onFetch;
    private Action? onDone;
    private Action? onCancelCallback;
    private UploadEnd? failure;
    private Routine? walk;

    /// <summary>Something was fetched, and is here now.</summary>
    public static event Action? OnObjectDownloadedEvent;

    private bool IsRunning => onCancelCallback is not null;

    protected override void OnCreated()
    {
        overlay = Get<Trellum.UI.Overlay>()!;
        overlay.OnDismissedEvent += Forget;
        downloadButton.OnClick += Fetch;
        doneButton.OnClick += Finish;
        retryButton.OnClick += Retry;
        uploadOverlayCancelButton.OnClick += OnCancelPressed;
        DIYObjectDownloader.OnDownloadStartedEvent += ShowUploadStartedOverlay;
        DIYObjectDownloader.OnDownloadEndedEvent += ShowUploadEnded;
        DIYObjectUploader.OnUploadStartedEvent += ShowUploadStartedOverlay;
        DIYObjectUploader.OnUploadEndedEvent += ShowUploadEnded;
    }

    protected override void OnDestroyed()
    {
        DIYObjectDownloader.OnDownloadStartedEvent -= ShowUploadStartedOverlay;
        DIYObjectDownloader.OnDownloadEndedEvent -= ShowUploadEnded;
        DIYObjectUploader.OnUploadStartedEvent -= ShowUploadStartedOverlay;
        DIYObjectUploader.OnUploadEndedEvent -= ShowUploadEnded;
        OnCancelPressed();
    }

    /// <summary>Shows something that can be fetched, or that is here already.</summary>
    /// <param name="picture">Belongs to the caller.</param>
    /// <param name="onFetch">The player wants it.</param>
    /// <param name="onDone">The player wants to play with it.</param>
    public void Offer(string name, Picture? picture, bool isHere, Action onFetch, Action onDone)
    {
        (this.onFetch, this.onDone) = (onFetch, onDone);
        overlayMessageText.Text = name;
        displayImage.Picture = picture;
        Show(isHere ? doneButton.Object : downloadButton.Object);
        overlay.Show();
    }

    private void Fetch() => onFetch.Raise();

    private void Finish()
    {
        var next = onDone;
        overlay.Dismiss();
        next.Raise();
    }

    private void Retry()
    {
        var again = failure?.Retry;
        failure = null;
        again.Raise();
    }

    private void ShowUploadStartedOverlay(string name, Action cancel, bool isDownloading)
    {
        if (isForGifts == isDownloading || (isDownloading && !overlay.IsOverlayActive)) return; // another dialog's wish
        if (isForGifts)
        {
            overlayMessageText.Text = name;
            if (!overlay.IsOverlayActive) overlay.Show();
        }
        onCancelCallback = cancel;
        Show(uploadingGameObject);
        walk = StartRoutine(Walk());
    }

    private void ShowUploadEnded(UploadEnd end)
    {
        if (!IsRunning) return;
        onCancelCallback = null;
        if (end.IsError)
        {
            failure = end;
            Show(retryButton.Object);
            return;
        }
        Show(doneButton.Object);
        if (!isForGifts) OnObjectDownloadedEvent.Raise();
    }

    private void OnCancelPressed()
    {
        var cancel = onCancelCallback;
        onCancelCallback = null;
        if (cancel is null) return;
        cancel();
        if (!isForGifts) Show(downloadButton.Object);
        else if (overlay.IsOverlayActive) overlay.Dismiss();
    }

    private void Forget()
    {
        OnCancelPressed();
        failure?.Cancelled.Raise();
        (failure, onFetch, onDone) = (null, null, null);
        if (!isForGifts) displayImage.Picture = null;
    }

    private void Show(SceneObject one)
    {
        StopRoutine(walk);
        foreach (var part in (ReadOnlySpan<SceneObject>)[downloadButton.Object, doneButton.Object, retryButton.Object, uploadingGameObject])
            part.Active = part == one;
    }

    /// <summary>Nobody knows how long it takes: it gets slower and slower, and never quite arrives by itself.</summary>
    private IEnumerator<Wait> Walk()
    {
        var (way, frame) = (Frame.Of(road).Size.X, Frame.Of(snail));
        for (var start = Time.Real; ; )
        {
            var share = 1 - MathF.Pow(0.5f, (float)(Time.Real - start) / HalfWay);
            frame.Position = new Vector2((share - 0.5f) * way, frame.Position.Y);
            yield return Wait.Frame;
        }
    }
}
