using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Provides places that didn't come with the game.</summary>
public interface IContentNetwork
{
    /// <summary>Fetches a file.</summary>
    Load<byte[]> Fetch(string address);

    /// <summary>Loads a catalogue. Everything that it lists can be downloaded afterwards.</summary>
    Load LoadCatalogue(string address);

    /// <summary>Finds out how many bytes have to be downloaded for a key or label; 0 if everything is on this device.</summary>
    Load<long> FindDownloadSize(string key);

    /// <summary>Downloads everything that a key or label stands for.</summary>
    /// <param name="cancellation">Cancelled when the player gives up the download.</param>
    Load Download(string key, CancellationToken cancellation);

    /// <summary>Removes the content of a label from this device.</summary>
    void ClearCache(string key);
}
