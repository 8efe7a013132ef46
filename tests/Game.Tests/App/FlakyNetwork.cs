using Engine.Objects;
using Game.UserScenes;

namespace Game.Tests.App;

/// <summary>The usual content network, which a test can interrupt. It claims to load every catalogue.</summary>
internal sealed class FlakyNetwork : IContentNetwork
{
    private readonly HttpContentNetwork network = new();

    public bool IsDown { get; set; }

    /// <summary>Whether the network has content that this device lacks.</summary>
    public bool HasNewContent { get; set; }

    public Load<byte[]> Fetch(string address) =>
        IsDown ? Loads.FromException<byte[]>(new IOException("There is no network")) : network.Fetch(address);

    public Load LoadCatalogue(string address) =>
        IsDown ? Loads.FromException<string>(new IOException("There is no network")) : Loads.FromResult(address);

    public Load<long> FindDownloadSize(string key) => Loads.FromResult(HasNewContent ? 1000L : 0);

    public Load Download(string key, CancellationToken cancellation) => network.Download(key, cancellation);

    public void ClearCache(string key) => network.ClearCache(key);
}
