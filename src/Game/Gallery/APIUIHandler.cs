using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Post;

namespace Game.Gallery;

/// <summary>
/// Something from the gallery from close by: its picture, the way that it comes, and the door to it. A snail walks as long as something is under way.
/// For gifts it opens by itself, and shows how they go.
/// </summary>
public sealed class APIUIHandler : Component, IDialog
{
    private const float SecondsBetweenLooks = 1; // for the network

    [Setup] private bool isForGifts;
    [Setup] private APIUIMessageData messageData = null!;
    [Setup] private Label overlayMessageText = null!;
    [Setup] private Image displayImage = null!;
    [Setup] private Button downloadButton = null!;
    [Setup] private Button doneButton = null!;
    [Setup] private SceneObject wayOn = null!; // what that button shows if it leads on
    [Setup] private SceneObject wayBack = null!; // and if it only closes
    [Setup] private Picture goneSprite = null!;
    [Setup] private Button retryButton = null!;
    [Setup] private Button uploadOverlayCancelButton = null!;
    [Setup] private Button? BgDismissButton;
    [Setup] private SceneObject uploadingGameObject = null!;

    private ProgressView own = null!;
    private ProgressView view = null!; // the own one, or that of a screen which shows by itself how a gift goes
    private Picture? gift;
    private Picture parcel = null!; // for gifts that have no picture
    private string displayFileName = "";
    private Action? onFetch;
    private Action? onDone;
    private Action? onGone;
    private Action? onCancelCallback;
    private UploadEnd? failure;
    private Routine? watchingNetwork;

    /// <summary>Something was fetched, and is here now.</summary>
    public static event Action? OnObjectDownloadedEvent;

    /// <summary>Nobody sees any more how something goes.</summary>
    public static event Action? OnOverlayDismissedEvent;

    private bool IsRunning => onCancelCallback is not null;

    protected override void OnCreated()
    {
        own = new ProgressView(Get<Trellum.UI.Overlay>()!, overlayMessageText, downloadButton.Object, uploadingGameObject, uploadOverlayCancelButton, retryButton, doneButton);
        SetView(own);
        parcel = displayImage.Picture!;
        downloadButton.OnClick += Fetch;
        BgDismissButton?.OnClick += DismissUploadOverlay;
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
        Cancel();
        Listen(false);
        gift?.Destroy();
    }

    /// <summary>Shows something that can be fetched, or that is here already.</summary>
    /// <param name="message">What it is called, or a question about it.</param>
    /// <param name="picture">Belongs to the caller.</param>
    /// <param name="onFetch">The player wants it.</param>
    /// <param name="onDone">The player wants to play with it; nothing if that isn't possible here.</param>
    /// <param name="onGone">The gallery doesn't have it any more.</param>
    public void Offer(string message, Picture? picture, bool isHere, Action onFetch, Action? onDone, Action onGone)
    {
        (this.onFetch, this.onGone) = (onFetch, onGone);
        SetWayOn(onDone);
        overlayMessageText.Text = message;
        displayImage.Picture = picture;
        Show(isHere ? doneButton.Object : downloadButton.Object);
        view.Overlay.Show();
        StopRoutine(watchingNetwork);
        watchingNetwork = StartRoutine(WatchNetwork());
    }

    /// <summary>Lets another screen show how a gift goes; nothing for the own one.</summary>
    internal void SetView(ProgressView? other)
    {
        if (view is not null)
        {
            ForgetAll();
            Listen(false);
        }
        view = other ?? own;
        Listen(true);
        Show(view.Offer);
    }

    /// <summary>Closes it, unless something is under way: that has a cross of its own.</summary>
    public void DismissUploadOverlay()
    {
        if (!IsRunning) view.Overlay.Dismiss();
    }

    private void Listen(bool on)
    {
        view.Overlay.OnDismissedEvent -= ForgetAll;
        view.Done.OnClick -= Finish;
        view.Retry.OnClick -= Retry;
        view.Cancel.OnClick -= OnCancelPressed;
        if (!on) return;
        view.Overlay.OnDismissedEvent += ForgetAll;
        view.Done.OnClick += Finish;
        view.Retry.OnClick += Retry;
        view.Cancel.OnClick += OnCancelPressed;
    }

    /// <summary>What can't come can't be asked for.</summary>
    private IEnumerator<Wait> WatchNetwork()
    {
        while (view.Overlay.IsOverlayActive)
        {
            downloadButton.Interactable = GalleryHost.CanBeReached;
            yield return Wait.Seconds(SecondsBetweenLooks);
        }
    }

    private void Fetch() => onFetch.Raise();

    private void Finish()
    {
        var next = onDone;
        view.Overlay.Dismiss();
        next.Raise();
    }

    private void Retry()
    {
        var again = failure?.Retry;
        failure = null;
        again.Raise();
    }

    private void ShowUploadStartedOverlay(string uploadingObjectID, Action cancel, bool isDownloading)
    {
        if (isForGifts == isDownloading || (isDownloading && !view.Overlay.IsOverlayActive)) return; // another dialog's wish
        if (!view.Overlay.IsOverlayActive) view.Overlay.Show();
        if (isForGifts) ShowGift();
        displayFileName = uploadingObjectID.Split('#')[0].Split('_')[^1];
        Say(isDownloading ? messageData.DownloadingMessage : messageData.UploadingMessage);
        onCancelCallback = cancel;
        Show(view.Way);
    }

    /// <summary>As it will be seen in the gallery.</summary>
    private void ShowGift()
    {
        gift?.Destroy();
        gift = CreateObjectUploadData.LastObjectUploadedData is { } sent ? BinaryConverter.ConvertBase64ToTexture(sent.display_image) : null;
        displayImage.Picture = gift ?? parcel;
    }

    private void ShowUploadEnded(UploadEnd end)
    {
        if (!IsRunning) return;
        onCancelCallback = null;
        if (end.IsError)
        {
            if (end.IsGone) ShowGone();
            else if (end.Retry is null) ShowTooFull();
            else ShowUploadError(end);
            return;
        }
        Say(isForGifts ? messageData.UploadCompletedMessage : messageData.DownloadCompletedMessage);
        Show(view.Done.Object);
        if (!isForGifts) OnObjectDownloadedEvent.Raise();
    }

    /// <summary>The sign for trouble is the button that tries again.</summary>
    private void ShowUploadError(UploadEnd end)
    {
        failure = end;
        view.Message.Text = messageData.TimedOutMessage;
        Show(view.Retry.Object);
    }

    /// <summary>An empty frame, and a button that leads back to what is still there.</summary>
    private void ShowGone()
    {
        var forget = onGone;
        onGone = null;
        SetWayOn(null);
        displayImage.Picture = goneSprite;
        Say(messageData.GoneMessage);
        Show(view.Done.Object);
        forget.Raise();
    }

    private void SetWayOn(Action? next)
    {
        onDone = next;
        wayOn.Active = next is not null;
        wayBack.Active = next is null;
    }

    /// <summary>It won't go, however often it is tried: a parcel that can't be shut says why.</summary>
    private void ShowTooFull()
    {
        Say(messageData.TooFullMessage);
        Show(view.Done.Object);
        view.TooFull?.Active = true;
    }

    private void Say(string message) => view.Message.Text = APIUIMessageData.About(displayFileName, message).ToLowerInvariant();

    private void OnCancelPressed()
    {
        Cancel();
        view.Overlay.Dismiss();
    }

    private void Cancel()
    {
        var cancel = onCancelCallback;
        onCancelCallback = null;
        cancel.Raise();
    }

    /// <summary>It isn't tried again.</summary>
    private void OnErrorCancelPressed()
    {
        var given = failure;
        failure = null;
        given?.Cancelled.Raise();
    }

    /// <summary>The player turns to something else: whatever is under way, or was to be tried again, is given up.</summary>
    private void ForgetAll()
    {
        Cancel();
        OnErrorCancelPressed();
        (onFetch, onDone, onGone) = (null, null, null);
        if (!isForGifts) displayImage.Picture = null;
        OnOverlayDismissedEvent.Raise();
    }

    private void Show(SceneObject one)
    {
        foreach (var part in (ReadOnlySpan<SceneObject>)[view.Offer, view.Done.Object, view.Retry.Object, view.Way]) part.Active = part == one;
        view.TooFull?.Active = false;
    }
}
