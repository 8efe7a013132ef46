using Engine.Content;
using Engine.Objects;
using Game.Characters;
using Game.Kitchen.Recipes;
using Game.WorldModel;

namespace Game.UserScenes;

// Finds the packs that items, characters, walls and floors belong to.
public sealed partial class RemoteScenesList
{
    // Other names that shared rooms may use for a pack, with the name of the pack.
    private static readonly Dictionary<string, string> PackNameAliases = new()
    {
        ["Empty House 2"] = "Tree House", ["Empty House 3"] = "Boat House", ["Empty House 4"] = "Tower", ["Empty House 5"] = "Burrow",
        ["Grocery Store Pack"] = "Market",
    };

    /// <summary>Downloads the pack of this name, if there is one. Until it is installed, its items are missing from the room.</summary>
    public static IEnumerator<Wait> Fetch(string packName)
    {
        packName = PackNameAliases.GetValueOrDefault(packName, packName);
        if (!Assets.Exists<RemoteSceneData>(packName)) yield break;
        var load = Assets.Load<RemoteSceneData>(packName);
        yield return load;
        if (load.Result is not { CatalogPath: not "" } pack) yield break;
        yield return AddressableDownloader.Network.LoadCatalogue(pack.CatalogPath);
        var download = AddressableDownloader.Network.Download(pack.label, CancellationToken.None);
        yield return download;
        if (!download.HasFailed && sceneNameToRemoteDataMap.ContainsKey(pack.sceneName))
            RemoteScenesInitializer.remoteScenesData?.OnSceneDownloaded(pack.sceneName, null);
    }

    private static void RegisterPack(AssetList assets, RemoteSceneData pack)
    {
        foreach (var asset in assets.dataArray ?? [])
            if (asset.name is { Length: > 0 } name) PackRegistry.Register(name, pack.Name);
    }

    private static void RegisterPack(SubSkinsDB skins, RemoteSceneData pack)
    {
        foreach (var skin in skins.SkinRefs)
            if (skin.IsValid) PackRegistry.Register(skin.Key!, pack.Name);
    }
}
