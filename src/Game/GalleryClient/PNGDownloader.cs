using Engine.Drawing;
using Engine.Objects;

namespace Game.GalleryClient;

/// <summary>Downloads pictures, for galleries that send addresses instead of the pictures themselves.</summary>
public sealed class PNGDownloader : Component
{
    private const int RETRY_CHANCES = 5;
    private const string SecurePrefix = "https://";

    /// <summary>The pictures of the last download, by name. The caller who takes one has to destroy it.</summary>
    public Dictionary<string, Picture> DownloadedImagesMap { get; private set; } = [];

    /// <summary>Whether the text is the address of a picture, and not the picture itself.</summary>
    public static bool IsAddress(string text) => text.StartsWith(SecurePrefix, StringComparison.OrdinalIgnoreCase);

    /// <summary>Creates pictures from base64 or addresses. Those that fail are null.</summary>
    /// <param name="host">The object that runs the downloads.</param>
    public static IEnumerator<Wait> LoadPictures(SceneObject host, List<string> images, List<Picture?> pictures)
    {
        if (images.Exists(IsAddress))
        {
            var downloader = host.Get<PNGDownloader>() ?? host.Add<PNGDownloader>();
            var urls = images.Distinct().ToList();
            var download = downloader.StartRoutine(downloader.StartMultiplePNGDownload(urls, urls));
            var downloaded = downloader.DownloadedImagesMap; // the next download replaces this dictionary, maybe before this one ends
            yield return download;
            pictures.AddRange(images.ConvertAll(downloaded.GetValueOrDefault));
            yield break;
        }
        var decoded = Loads.Start(() => images.ConvertAll(BinaryConverter.ConvertBase64ToTexture));
        yield return decoded;
        pictures.AddRange(decoded.Result!);
    }

    /// <summary>Downloads all pictures at once, and waits for the last one. Those that fail are left out.</summary>
    public IEnumerator<Wait> StartMultiplePNGDownload(IReadOnlyList<string> names, IReadOnlyList<string> urls)
    {
        var downloaded = DownloadedImagesMap = [];
        if (names.Count != urls.Count) yield break;
        var downloads = names.Zip(urls).Where(static entry => IsAddress(entry.Second))
            .Select(entry => StartRoutine(DownloadSinglePNG(entry.Second, picture => downloaded[entry.First] = picture))).ToList();
        foreach (var download in downloads) yield return download;
    }

    /// <summary>Downloads a picture, with several attempts. If all fail, the callback isn't called.</summary>
    public static IEnumerator<Wait> DownloadSinglePNG(string url, Action<Picture> onSinglePNGDownloadComplete)
    {
        for (var attempt = 0; attempt < RETRY_CHANCES && IsAddress(url); attempt++)
        {
            var request = new WebRequest(url);
            try { yield return request.Reply; }
            finally { request.Abort(); }
            if (request.Reply.Result is not { IsSuccess: true } reply) continue;
            var decoded = Loads.Start(() => Picture.FromFile(reply.Body));
            yield return decoded;
            if (decoded.Result is not { } picture) continue;
            onSinglePNGDownloadComplete(picture);
            yield break;
        }
    }
}
