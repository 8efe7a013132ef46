/*
 * Checks the video link once at start, takes the video's id from it and requests thumbnails one
 * quality after another until one can be shown. The link must therefore be set before the
 * component starts; a later change loads nothing. The picture is registered with the texture
 * manager under this object and released when the object is destroyed.
 */
using System.Text.RegularExpressions;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.UserScenes;

namespace Game.Map.GrownUps;

/// <summary>Downloads a video's thumbnail in the best available quality.</summary>
[NotForPacks]
public sealed class YTThumbnailGrabber : Component
{
    /// <summary>
    /// Tried in this order, so the best quality has to stay first.
    /// </summary>
    private static readonly string[] thumbnailQualities = ["/sddefault.jpg", "/hqdefault.jpg", "/mqdefault.jpg", "/default.jpg"];

    [Setup] private string youtubeLink = "";
    [Setup] private Image thumbnailImage = null!;
    [Setup] private string mainDomain = null!;
    [Setup] private string shortLinkDomain = null!;
    [Setup] private string thumbnailService = null!;

    /// <summary>The link to the video.</summary>
    public string YoutubeLink { get => youtubeLink; set => youtubeLink = value; }

    protected override void OnStarted() => StartRoutine(DownloadThumbnail());

    protected override void OnDestroyed() => TextureMemoryManager.ReleaseAllAsync(Object);

    public bool IsValidYoutubeLink(string link) =>
        Regex.IsMatch(link, $@"^(https?://)?(www\.)?({Regex.Escape(mainDomain)}|{Regex.Escape(shortLinkDomain)})/.+\z");

    private IEnumerator<Wait> DownloadThumbnail()
    {
        if (!IsValidYoutubeLink(youtubeLink))
        {
            Log.Error($"Invalid YouTube link: {youtubeLink}");
            yield break;
        }
        // Links come from the network. Escaping keeps the id from changing the rest of the address.
        var video = Uri.EscapeDataString(youtubeLink[(youtubeLink.IndexOf('=') + 1)..]);
        foreach (var quality in thumbnailQualities)
        {
            var address = $"{thumbnailService}/vi/{video}{quality}";
            Log.Info($"Trying to download thumbnail: link = {address}");
            var request = AddressableDownloader.Network.Fetch(address);
            yield return request;
            // A file that arrives but can't be read as a picture counts as a failure too, and the
            // next quality is tried.
            if (request.Result is { } file && Picture.FromFile(file) is { } picture)
            {
                TextureMemoryManager.Add(picture, Object);
                thumbnailImage.Picture = picture;
                yield break;
            }
            // Logged for each failed quality, even if a later one succeeds. If all four fail, the
            // image keeps its present picture.
            Log.Error($"Failed to download thumbnail: {request.Failure?.Message}link = {address}");
        }
    }
}
