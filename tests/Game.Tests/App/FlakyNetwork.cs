using Engine.Objects;
using Game.UserScenes;

namespace Game.Tests.App;

/// <summary>The usual content network, which a test can interrupt. It claims to load every catalogue.</summary>
internal sealed class FlakyNetwork : IContentNetwork
{
    private readonly HttpContentNetwork usual = new();

    public bool IsDown { get; set; }

    /// <summary>Whether the network has content that this device lacks.</summary>
    public bool HasNews { get; set; }

    public Load<byte[]> Fetch(string address) => IsDown ? Loads.FromException<byte[]>(new IOException("There is no network")) : usual.Fetch(address);

    public Load LoadCatalogue(string address) => IsDown ? Loads.FromException<string>(new IOException("There is no network")) : Loads.FromResult(address);

    public Load<long> FindDownloadSize(string key) => Loads.FromResult(HasNews ? 1000L : 0);

    public Load Download(string key, CancellationToken cancellation) => usual.Download(key, cancellation);

    public void ClearCache(string key) => usual.ClearCache(key);
}
