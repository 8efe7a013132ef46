using Engine.Drawing;
using Engine.Objects;

namespace Game.Post;

/// <summary>Fetches pictures where a gallery gives their addresses instead of the pictures themselves.</summary>
public sealed class PNGDownloader : Component
{
    private const int RETRY_CHANCES = 5;
    private const string Safe = "https://";

    /// <summary>What has come of the last set, by name. Whoever takes a picture has to destroy it.</summary>
    public Dictionary<string, Picture> DownloadedImagesMap { get; } = [];

    /// <summary>This text is where a picture lies, and not the picture.</summary>
    public static bool IsAddress(string text) => text.StartsWith(Safe, StringComparison.OrdinalIgnoreCase);

    /// <summary>Makes pictures of texts that hold the pictures themselves, or the addresses where they lie. What can't be had is nothing.</summary>
    /// <param name="home">Fetches them, if they have to be fetched.</param>
    public static IEnumerator<Wait> Unpack(SceneObject home, List<string> images, List<Picture?> pictures)
    {
        if (images.Exists(IsAddress))
        {
            var downloader = home.Get<PNGDownloader>() ?? home.Add<PNGDownloader>();
            var urls = images.Distinct().ToList();
            yield return downloader.StartRoutine(downloader.StartMultiplePNGDownload(urls, urls));
            pictures.AddRange(images.ConvertAll(downloader.DownloadedImagesMap.GetValueOrDefault));
            yield break;
        }
        var unpacked = Loads.Start(() => images.ConvertAll(BinaryConverter.ConvertBase64ToTexture));
        yield return unpacked;
        pictures.AddRange(unpacked.Result!);
    }

    /// <summary>Fetches all of them at once, and ends with the last. What can't be had is left out.</summary>
    public IEnumerator<Wait> StartMultiplePNGDownload(IReadOnlyList<string> names, IReadOnlyList<string> urls)
    {
        DownloadedImagesMap.Clear();
        if (names.Count != urls.Count) yield break;
        var downloads = names.Zip(urls).Where(static entry => IsAddress(entry.Second)).Select(entry => StartRoutine(DownloadSinglePNG(entry.Second, picture => DownloadedImagesMap[entry.First] = picture))).ToList();
        foreach (var download in downloads) yield return download;
    }

    /// <summary>Tries a few times.</summary>
    public static IEnumerator<Wait> DownloadSinglePNG(string url, Action<Picture> onSinglePNGDownloadComplete)
    {
        for (var chance = 0; chance < RETRY_CHANCES && IsAddress(url); chance++)
        {
            var request = new WebRequest(url);
            try { yield return request.Reply; }
            finally { request.Abort(); }
            if (request.Reply.Result is not { IsSuccess: true } reply) continue;
            var unpacked = Loads.Start(() => Picture.FromFile(reply.Body));
            yield return unpacked;
            if (unpacked.Result is not { } picture) continue;
            onSinglePNGDownloadComplete(picture);
            yield break;
        }
    }
}
