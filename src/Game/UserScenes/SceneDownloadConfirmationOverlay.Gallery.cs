using System.Globalization;
using Engine.Interface;
using Engine.Objects;
using Game.Post;

namespace Game.UserScenes;

// For scenes of the gallery: how many liked and fetched them, and a button that fetches first and plays afterwards.
public sealed partial class SceneDownloadConfirmationOverlay
{
    private const string Download = "DOWNLOAD";
    private const string Play = "PLAY";
    private const float SecondsBetweenLooks = 1; // for the network

    [Setup] private Label? downloadText;
    [Setup] private Button? downloadButton;
    [Setup] private Label? likesCountText;
    [Setup] private Label? downloadsCountText;

    private bool isForGallery;

    /// <summary>The player wants to play the scene of this name.</summary>
    public event Action<string>? onPlayClickedEvent;

    public event Action? onDismissEvent;

    /// <summary>A card of the gallery has claimed the dialog. It stays the gallery's.</summary>
    public bool isOnlineGalleryOverlay
    {
        get => isForGallery;
        set
        {
            if (value && !isForGallery) StartRoutine(WatchNetwork());
            isForGallery = value;
        }
    }

    /// <summary>The scene on show.</summary>
    public string downloadingSceneName { get; set; } = "";

    public void SetActiveDownloadButton(bool on) => downloadButton?.Object.Active = on;

    public void SetLikeText(string count) => SetText(likesCountText, count);

    public void SetDownloadCountText(string count) => SetText(downloadsCountText, count);

    public void ToggleLoadingUI(bool on)
    {
        if (on) imagesLoadingUI?.StartLoadingUI();
        else imagesLoadingUI?.StopLoadingUI();
    }

    /// <summary>The scene is here: the same button opens it now.</summary>
    public void OnSceneDownload()
    {
        if (downloadText?.Text == Play) return; // it was here already, so it is another one that has come
        if (int.TryParse(downloadsCountText?.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var count)) SetDownloadCountText($"{count + 1}");
        SetText(downloadText, Play);
        if (downloadButton is null) return;
        downloadButton.Interactable = true;
        downloadButton.RemoveListeners();
        downloadButton.OnClick += PlayScene;
    }

    /// <summary>Only the first press counts.</summary>
    public void PlayScene()
    {
        downloadButton?.RemoveListeners();
        onPlayClickedEvent.Raise(downloadingSceneName);
    }

    /// <summary>The next scene has to be fetched first again.</summary>
    [Operation]
    public void OnDismissGallerySceneDownloadOverlay()
    {
        if (downloadButton is not null)
        {
            downloadButton.OnClick -= PlayScene;
            downloadButton.Interactable = true;
        }
        if (downloadText?.Text == Play) downloadText.Text = Download;
    }

    private static void SetText(Label? label, string text)
    {
        if (label is not null && text != "") label.Text = text;
    }

    private void OnOverlayDismissedEvent() => onDismissEvent.Raise();

    private IEnumerator<Wait> WatchNetwork()
    {
        while (true)
        {
            if (downloadButton is not null && overlay.IsOverlayActive) downloadButton.Interactable = GalleryHost.CanBeReached;
            yield return Wait.Seconds(SecondsBetweenLooks);
        }
    }
}
