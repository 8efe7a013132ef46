using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Downloads a place with everything that belongs to it, for buttons that name the place.</summary>
public sealed class RemoteSceneDownloader : Component
{
    [Setup] private InteractionList onLoaded = new();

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
