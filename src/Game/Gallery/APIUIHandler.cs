using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.GalleryClient;

namespace Game.Gallery;

/// <summary>
/// Shows one item of the gallery: its picture, the progress of its download, and a button to play with it.
/// For uploads there is another instance, which opens by itself and shows their progress.
/// </summary>
public sealed class APIUIHandler : Component, IDialog
{
    private const float NetworkCheckInterval = 1; // seconds

    [Setup] private bool isForUploads;
    [Setup] private APIUIMessageData messageData = null!;
    [Setup] private Label overlayMessageText = null!;
    [Setup] private Image displayImage = null!;
    [Setup] private Button downloadButton = null!;
    [Setup] private Button doneButton = null!;
    [Setup] private SceneObject playIcon = null!; // on the "done" button, if it leads to the item
    [Setup] private SceneObject closeIcon = null!; // on the same button, if it only closes the dialog
    [Setup] private Picture goneSprite = null!;
    [Setup] private Button retryButton = null!;
    [Setup] private Button uploadOverlayCancelButton = null!;
    [Setup] private Button? BgDismissButton;
    [Setup] private SceneObject uploadingGameObject = null!;

    private ProgressView ownView = null!;
    private ProgressView view = null!; // this dialog's own, or that of another screen that shows the progress of an upload
    private Picture? uploadPicture;
    private Picture defaultUploadPicture = null!; // for uploads without a picture
    private string displayFileName = "";
    private Action? onFetch;
    private Action? onDone;
    private Action? onGone;
    private Action? onCancelCallback;
    private TransferResult? failure;
    private Routine? networkCheckRoutine;

    /// <summary>Raised when something has been downloaded.</summary>
    public static event Action? OnObjectDownloadedEvent;

    /// <summary>Raised when the progress is no longer visible.</summary>
    public static event Action? OnOverlayDismissedEvent;

    private bool IsRunning => onCancelCallback is not null;

    protected override void OnCreated()
    {
        ownView = new ProgressView(
            Get<Trellum.UI.Overlay>()!, overlayMessageText, downloadButton.Object, uploadingGameObject, uploadOverlayCancelButton,
            retryButton, doneButton);
        SetView(ownView);
        defaultUploadPicture = displayImage.Picture!;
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
        UnsubscribeFromView();
        uploadPicture?.Destroy();
    }

    /// <summary>Shows an item that can be downloaded, or that exists here already.</summary>
    /// <param name="message">The item's name, or a question about it.</param>
    /// <param name="picture">Belongs to the caller, who has to destroy it.</param>
    /// <param name="onFetch">Called when the player wants to download the item.</param>
    /// <param name="onDone">Called when the player wants to play with the item; null if that isn't possible here.</param>
    /// <param name="onGone">Called when the gallery no longer has the item.</param>
    public void ShowItem(string message, Picture? picture, bool isOnDevice, Action onFetch, Action? onDone, Action onGone)
    {
        this.onFetch = onFetch;
        this.onGone = onGone;
        SetDoneAction(onDone);
        overlayMessageText.Text = message;
        displayImage.Picture = picture;
        Show(isOnDevice ? doneButton.Object : downloadButton.Object);
        view.Overlay.Show();
        StopRoutine(networkCheckRoutine);
        networkCheckRoutine = StartRoutine(CheckNetworkRegularly());
    }

    /// <summary>Shows the progress of uploads on another screen, or in this dialog if null.</summary>
    internal void SetView(ProgressView? newView)
    {
        if (view is not null)
        {
            CancelAll();
            UnsubscribeFromView();
        }
        view = newView ?? ownView;
        SubscribeToView();
        Show(view.StartPart);
    }

    /// <summary>Closes the dialog, unless something is being transferred: that has its own button to cancel.</summary>
    public void DismissUploadOverlay()
    {
        if (!IsRunning) view.Overlay.Dismiss();
    }

    private void SubscribeToView()
    {
        view.Overlay.OnDismissedEvent += CancelAll;
        view.Done.OnClick += Finish;
        view.Retry.OnClick += Retry;
        view.Cancel.OnClick += OnCancelPressed;
    }

    private void UnsubscribeFromView()
    {
        view.Overlay.OnDismissedEvent -= CancelAll;
        view.Done.OnClick -= Finish;
        view.Retry.OnClick -= Retry;
        view.Cancel.OnClick -= OnCancelPressed;
    }

    /// <summary>Disables the download button while the gallery can't be reached.</summary>
    private IEnumerator<Wait> CheckNetworkRegularly()
    {
        while (view.Overlay.IsOverlayActive)
        {
            downloadButton.Interactable = GalleryHost.CanBeReached;
            yield return Wait.Seconds(NetworkCheckInterval);
        }
    }

    private void Fetch() => onFetch.Raise();

    private void Finish()
    {
        var action = onDone;
        view.Overlay.Dismiss();
        action.Raise();
    }

    private void Retry()
    {
        var retry = failure?.Retry;
        failure = null;
        retry.Raise();
    }

    private void ShowUploadStartedOverlay(string uploadingObjectID, Action cancel, bool isDownloading)
    {
        if (isForUploads == isDownloading || (isDownloading && !view.Overlay.IsOverlayActive)) return; // belongs to another dialog
        if (!view.Overlay.IsOverlayActive) view.Overlay.Show();
        if (isForUploads) ShowUploadPicture();
        displayFileName = uploadingObjectID.Split('#')[0].Split('_')[^1];
        SetMessage(isDownloading ? messageData.DownloadingMessage : messageData.UploadingMessage);
        onCancelCallback = cancel;
        Show(view.RunningPart);
    }

    /// <summary>Shows the upload's picture as it will appear in the gallery.</summary>
    private void ShowUploadPicture()
    {
        uploadPicture?.Destroy();
        uploadPicture = CreateObjectUploadData.LastObjectUploadedData is { } upload
            ? BinaryConverter.ConvertBase64ToTexture(upload.display_image) : null;
        displayImage.Picture = uploadPicture ?? defaultUploadPicture;
    }

    private void ShowUploadEnded(TransferResult result)
    {
        if (!IsRunning) return;
        onCancelCallback = null;
        if (result.IsError)
        {
            if (result.IsGone) ShowGone();
            else if (result.Retry is null) ShowTooFull();
            else ShowUploadError(result);
            return;
        }
        SetMessage(isForUploads ? messageData.UploadCompletedMessage : messageData.DownloadCompletedMessage);
        Show(view.Done.Object);
        if (!isForUploads) OnObjectDownloadedEvent.Raise();
    }

    /// <summary>Shows the button to try again, which also serves as the sign for the error.</summary>
    private void ShowUploadError(TransferResult result)
    {
        failure = result;
        view.Message.Text = messageData.TimedOutMessage;
        Show(view.Retry.Object);
    }

    /// <summary>Shows an empty frame, and a button that closes the dialog.</summary>
    private void ShowGone()
    {
        var callback = onGone;
        onGone = null;
        SetDoneAction(null);
        displayImage.Picture = goneSprite;
        SetMessage(messageData.GoneMessage);
        Show(view.Done.Object);
        callback.Raise();
    }

    private void SetDoneAction(Action? action)
    {
        onDone = action;
        playIcon.Active = action is not null;
        closeIcon.Active = action is null;
    }

    /// <summary>Shows that the scene contains too much to be uploaded, without a button to try again.</summary>
    private void ShowTooFull()
    {
        SetMessage(messageData.TooFullMessage);
        Show(view.Done.Object);
        view.TooFull?.Active = true;
    }

    private void SetMessage(string message) => view.Message.Text = APIUIMessageData.InsertName(displayFileName, message).ToLowerInvariant();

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

    /// <summary>Gives up a failed transfer.</summary>
    private void OnErrorCancelPressed()
    {
        var failed = failure;
        failure = null;
        failed?.Cancelled.Raise();
    }

    /// <summary>Cancels a running or failed transfer, because the player turns to something else.</summary>
    private void CancelAll()
    {
        Cancel();
        OnErrorCancelPressed();
        onFetch = null;
        onDone = null;
        onGone = null;
        if (!isForUploads) displayImage.Picture = null;
        OnOverlayDismissedEvent.Raise();
    }

    private void Show(SceneObject visiblePart)
    {
        foreach (var part in (ReadOnlySpan<SceneObject>)[view.StartPart, view.Done.Object, view.Retry.Object, view.RunningPart])
            part.Active = part == visiblePart;
        view.TooFull?.Active = false;
    }
}
