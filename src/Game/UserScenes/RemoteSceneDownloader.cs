using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Fetches one place and all that it brings, for a control that names it.</summary>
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
        AddressableDownloader.DownloadAddressableAsset(scene.label, () => places.OnSceneDownloaded(scene.sceneName, onLoaded.InvokeAll), scene.CatalogPath);
    }
}
