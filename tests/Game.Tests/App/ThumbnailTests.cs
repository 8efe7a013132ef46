/*
 * Checks which links YTThumbnailGrabber accepts and how it fetches a picture for one of them. The
 * scene gives it made-up domains and lets it show the picture on its own object, which starts
 * inactive. A test can therefore set the network and the link first and start the work by
 * activating the object. PictureHost stands in for the network, knows one address and counts the
 * requests.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Map.GrownUps;
using Game.UserScenes;

namespace Game.Tests.App;

public sealed class ThumbnailTests : IDisposable
{
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Tile": {
              "active": false, "Image": {},
              "YTThumbnailGrabber": {
                "thumbnailImage": "#", "mainDomain": "videos.example", "shortLinkDomain": "vid.eo",
                "thumbnailService": "https://pictures.example"
              }
            }
          }
        }
        """;

    private readonly SmallGame game = new(Scene);

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("https://www.videos.example/watch?v=abc", true)]
    [InlineData("http://vid.eo/abc", true)]
    [InlineData("videos.example/abc", true)]
    [InlineData("www.vid.eo/a", true)]
    [InlineData("https://videos.example/", false)]
    [InlineData("https://videos.example", false)]
    [InlineData("https://videosXexample/abc", false)]
    [InlineData("https://evil.example/videos.example/abc", false)]
    [InlineData("ftp://videos.example/abc", false)]
    [InlineData("", false)]
    public void Only_links_to_the_video_host_are_valid(string link, bool isValid) =>
        Assert.Equal(isValid, game.Get<YTThumbnailGrabber>().IsValidYoutubeLink(link));

    /// <summary>
    /// In the second case the slashes of the video's name become %2F, so that the name remains one
    /// segment of the address and can't lead to another folder.
    /// </summary>
    [Theory]
    [InlineData("https://videos.example/watch?v=abc", "https://pictures.example/vi/abc/hqdefault.jpg")]
    [InlineData("https://videos.example/watch?v=../../abc", "https://pictures.example/vi/..%2F..%2Fabc/hqdefault.jpg")]
    public void A_thumbnail_uses_the_best_available_quality(string link, string address)
    {
        var network = new PictureHost(address);
        AddressableDownloader.Network = network;
        var tile = game.Get<YTThumbnailGrabber>();
        tile.YoutubeLink = link;
        tile.Object.Active = true;
        game.RunFrames(8);
        // Two requests mean that one other address was tried and refused before the known one. The
        // width of 1 proves that the picture came from PictureHost.
        Assert.Equal((2, 1), (network.RequestCount, tile.Get<Image>()!.Picture?.Width));
    }

    /// <summary>A network with a single picture.</summary>
    private sealed class PictureHost(string knownAddress) : IContentNetwork
    {
        public int RequestCount { get; private set; }

        /// <summary>
        /// A failure is returned as a failed load and not thrown here, so the caller meets it where
        /// it handles the result.
        /// </summary>
        public Load<byte[]> Fetch(string address)
        {
            RequestCount++;
            return address == knownAddress
                ? Loads.FromResult(Picture.FromPixels(1, 1, [default]).EncodePng())
                : Loads.FromException<byte[]>(new IOException("404"));
        }

        public Load LoadCatalogue(string address) => Loads.FromResult(address);

        public Load<long> FindDownloadSize(string key) => Loads.FromResult(0L);

        public Load Download(string key, CancellationToken cancellation) => Loads.FromResult(key);

        public void ClearCache(string key) { }
    }
}
