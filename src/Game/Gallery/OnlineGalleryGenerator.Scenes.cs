using System.Text.Json;
using Backend;
using Backend.Records;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.Gallery.Requests;
using Game.UserScenes;

namespace Game.Gallery;

/// <summary>Scenes of others: they are fetched whole, and then played in. Those that are here stand first, also when nobody answers.</summary>
public sealed partial class OnlineGalleryGenerator
{
    private const string ScenePrefix = "diy_";

    private ObjectGalleryButton? sceneOnItsWay;

    private void DownloadDiyScene(ObjectGalleryButton card)
    {
        sceneOnItsWay = card;
        Helpers?.SceneDownloader?.Initialize(card.DIYObjectID, card.ShownName);
    }

    private void ForgetSceneOnItsWay() => sceneOnItsWay = null;

    private void OnSceneDownloaded()
    {
        if (sceneOnItsWay.Alive() is not { } card) return;
        sceneOnItsWay = null;
        Caching.AddDownloadedScenesToCache(card.Item.ToRecord());
        UploadedObjectLibrary.AddSceneDownloadCount(card.DIYObjectID, Math.Max(card.Item.Downloads, UploadedObjectLibrary.GetDownloadCount(card.DIYObjectID)) + 1);
        _ = new WebRequest(apiData.UpdateSceneDownloadCounterAPI, apiData.AuthenticationCode, JsonSerializer.Serialize(new SceneVisit { scene_id = card.DIYObjectID }, Wire.Json));
        RefreshCards();
    }

    private void OnSceneSelect(ObjectGalleryButton card)
    {
        if (card.NameHere is not { } saveName || Object.FindAbove<DIYSceneCoordinator>() is not { } coordinator) return;
        var name = saveName.Replace(ScenePrefix, "", StringComparison.Ordinal);
        Settings.SetFlag(PreviousSceneContext.CameFromOnlineGallery, true);
        Settings.SetText(OnlineGalleryConstants.PLAYED_SCENE_ID, card.DIYObjectID);
        Settings.SetText(OnlineGalleryConstants.PLAYED_SCENE_NAME, name);
        UploadedObjectLibrary.AddPlayedScene(card.DIYObjectID);
        DownloadedScenesTracker.CurrentScene = name;
        coordinator.OnSelectScene(name);
    }
}
