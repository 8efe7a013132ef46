using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Where places come from that the game wasn't delivered with.</summary>
public interface IContentNetwork
{
    /// <summary>The bytes of a file.</summary>
    Load<byte[]> Fetch(string address);

    /// <summary>Makes everything loadable that a catalogue lists.</summary>
    Load LoadCatalogue(string address);

    /// <summary>How many bytes of what a key or label stands for are not on this device yet.</summary>
    Load<long> FindDownloadSize(string key);

    /// <summary>Brings all that a key or label stands for to this device.</summary>
    /// <param name="cancellation">The player has changed their mind.</param>
    Load Download(string key, CancellationToken cancellation);

    /// <summary>Takes it off the device again.</summary>
    void ClearCache(string key);
}
