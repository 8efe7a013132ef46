/*
 * Fills each video tile from its configured entry when the component is created, and passes clicks
 * on to the overlay of the videos area. The tile's hyperlink is the anchor: its URL is set here,
 * and the button that reacts to clicks is looked up on the same object.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Map.GrownUps;

/// <summary>Sets up the tiles of the videos area with thumbnails, titles and links.</summary>
[NotForPacks]
public sealed class VideoElement : Component
{
    [Setup] private List<VideosLinkSetup> videos = [];
    [Setup] private GameVideosOverlay gameVideosOverlay = null!;

    protected override void OnCreated()
    {
        // An entry without a hyperlink is skipped entirely, so its title and thumbnail aren't set
        // either.
        foreach (var video in videos)
            if (video.hyperlink is { } hyperlink) SetUp(video, hyperlink);
    }

    protected override void OnDestroyed()
    {
        // The click handlers are lambdas that aren't kept, so they can't be unsubscribed one by
        // one; the button's listeners are cleared together.
        foreach (var video in videos) video.hyperlink?.Get<Button>()?.RemoveListeners();
    }

    private void SetUp(VideosLinkSetup video, Hyperlink hyperlink)
    {
        hyperlink.URL = video.link;
        video.text?.Text = video.videoName;
        video.thumbnailImage?.Picture = video.thumbnail;
        hyperlink.Get<Button>()?.OnClick += () => Choose(video, hyperlink);
    }

    private void Choose(VideosLinkSetup video, Hyperlink hyperlink)
    {
        gameVideosOverlay.OnButtonPress(hyperlink);
        gameVideosOverlay.OnButtonPress(video.videoName);
    }

    /// <summary>A video and its tile.</summary>
    public sealed class VideosLinkSetup
    {
        [Setup] public string videoName { get; private set; } = "";

        [Setup] public string link { get; private set; } = "";

        [Setup] public Picture? thumbnail { get; private set; }

        [Setup] public Hyperlink? hyperlink { get; private set; }

        [Setup] public Label? text { get; private set; }

        [Setup] public Image? thumbnailImage { get; private set; }
    }
}
