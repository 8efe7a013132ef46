using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>
/// Takes the place of the content network: its files lie in a folder of the content. Whatever its catalogues list came with the game,
/// so nothing needs to be downloaded.
/// </summary>
public sealed class LocalContentNetwork : IContentNetwork
{
    public Load<byte[]> Fetch(string address) => Assets.LoadFile(address);

    public Load LoadCatalogue(string address) => Assets.LoadFile(address);

    public Load<long> FindDownloadSize(string key) => Loads.From(0L);

    public Load Download(string key, CancellationToken cancellation)
    {
        Log.Info($"ContentNetwork: {key} is here already");
        return Loads.From(key);
    }

    public void ClearCache(string key) => Log.Info($"ContentNetwork: {key} stays, for it came with the game");
}
