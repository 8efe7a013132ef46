using System.Globalization;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.GalleryClient;

namespace Game.UserScenes;

// For scenes from the gallery: the numbers of likes and downloads, and a button that first downloads the scene and then plays it.
public sealed partial class SceneDownloadConfirmationOverlay
{
    private const string DownloadCaption = "DOWNLOAD";
    private const string PlayCaption = "PLAY";
    private const float NetworkCheckInterval = 1; // in seconds

    [Setup] private Label? downloadText;
    [Setup] private Button? downloadButton;
    [Setup] private Label? likesCountText;
    [Setup] private Label? downloadsCountText;

    private bool isForGallery;

    /// <summary>Raised with the scene's name when the player wants to play it.</summary>
    public event Action<string>? onPlayClickedEvent;

    public event Action? onDismissEvent;

    /// <summary>Whether the gallery uses this dialog. Setting it starts the regular check of the network.</summary>
    public bool isOnlineGalleryOverlay
    {
        get => isForGallery;
        set
        {
            if (value && !isForGallery) StartRoutine(CheckNetworkRegularly());
            isForGallery = value;
        }
    }

    /// <summary>The name of the scene that is shown.</summary>
    public string downloadingSceneName { get; set; } = "";

    public void SetActiveDownloadButton(bool on) => downloadButton?.Object.Active = on;

    public void SetLikeText(string count) => SetText(likesCountText, count);

    public void SetDownloadCountText(string count) => SetText(downloadsCountText, count);

    public void ToggleLoadingUI(bool on)
    {
        if (on) imagesLoadingUI?.StartLoadingUI();
        else imagesLoadingUI?.StopLoadingUI();
    }

    /// <summary>Turns the download button into a play button after the download.</summary>
    public void OnSceneDownload()
    {
        if (downloadText?.Text == PlayCaption) return; // this scene was on the device already, so another one was downloaded
        if (int.TryParse(downloadsCountText?.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var count))
            SetDownloadCountText($"{count + 1}");
        SetText(downloadText, PlayCaption);
        if (downloadButton is null) return;
        downloadButton.Interactable = true;
        downloadButton.RemoveListeners();
        downloadButton.OnClick += PlayScene;
    }

    /// <summary>Asks for the scene to be played. Further presses of the button have no effect.</summary>
    public void PlayScene()
    {
        downloadButton?.RemoveListeners();
        onPlayClickedEvent.Raise(downloadingSceneName);
    }

    /// <summary>Turns the play button back into a download button for the next scene.</summary>
    [Operation]
    public void OnDismissGallerySceneDownloadOverlay()
    {
        if (downloadButton is not null)
        {
            downloadButton.OnClick -= PlayScene;
            downloadButton.Interactable = true;
        }
        if (downloadText?.Text == PlayCaption) downloadText.Text = DownloadCaption;
    }

    private static void SetText(Label? label, string text)
    {
        if (label is not null && text != "") label.Text = text;
    }

    private void OnOverlayDismissedEvent()
    {
        onDismissEvent.Raise();
        TextureMemoryManager.ReleaseAllAsync(Object);
    }

    private IEnumerator<Wait> CheckNetworkRegularly()
    {
        while (true)
        {
            if (downloadButton is not null && overlay.IsOverlayActive) downloadButton.Interactable = GalleryHost.CanBeReached;
            yield return Wait.Seconds(NetworkCheckInterval);
        }
    }
}
