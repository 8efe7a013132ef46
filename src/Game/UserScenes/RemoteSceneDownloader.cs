using Engine.Content;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Downloads places with everything that belongs to them, for buttons that name the place and for shared rooms.</summary>
public sealed class RemoteSceneDownloader : Component
{
    // Other names that shared rooms may use for a pack, with the name of the pack.
    private static readonly Dictionary<string, string> PackNameAliases = new()
    {
        ["Empty House 2"] = "Tree House", ["Empty House 3"] = "Boat House", ["Empty House 4"] = "Tower", ["Empty House 5"] = "Burrow",
        ["Grocery Store Pack"] = "Market",
    };

    [Setup] private InteractionList onLoaded = new();

    /// <summary>Downloads the pack of this name, if there is one. Until it is installed, its items are missing from the room.</summary>
    public static IEnumerator<Wait> DownloadPack(string packName)
    {
        packName = PackNameAliases.GetValueOrDefault(packName, packName);
        if (!Assets.Exists<RemoteSceneData>(packName)) yield break;
        var load = Assets.Load<RemoteSceneData>(packName);
        yield return load;
        if (load.Result is not { CatalogPath: not "" } pack) yield break;
        yield return AddressableDownloader.Network.LoadCatalogue(pack.CatalogPath);
        var download = AddressableDownloader.Network.Download(pack.label, CancellationToken.None);
        yield return download;
        if (!download.HasFailed && RemoteScenesInitializer.remoteScenesData is { } places && places.IsRemoteScene(pack.sceneName))
            places.OnSceneDownloaded(pack.sceneName, null);
    }

    [Operation]
    public void DownloadScene(RemoteSceneData scene)
    {
        if (RemoteScenesInitializer.remoteScenesData is not { } places)
        {
            AddressableDownloader.ShowErrorOverlay();
            return;
        }
        AddressableDownloader.DownloadAddressableAsset(
            scene.label, () => places.OnSceneDownloaded(scene.sceneName, onLoaded.InvokeAll), scene.CatalogPath);
    }
}
