using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.App.Storing;
using Game.GalleryClient;
using Game.UserScenes;

namespace Game.Map;

/// <summary>Remembers from what kind of place the player has come to the current scene.</summary>
internal static class PreviousSceneContext
{
    private static PreviousSceneType.PreviousSceneTypes? currentType;

    /// <summary>The kind of place from which the player has come.</summary>
    public static PreviousSceneType.PreviousSceneTypes Type { get; set; }

    /// <summary>Sets the type of the current scene, which becomes <see cref="Type"/> when the next scene opens.</summary>
    public static void SetCurrentType(PreviousSceneType.PreviousSceneTypes type)
    {
        if (currentType is null)
        {
            Scenes.ActiveChanged += SetContext;
            Host.Quitting += ClearGalleryFlag;
        }
        currentType = type;
    }

    public static void ClearGalleryFlag() => Settings.SetFlag(OnlineGalleryConstants.CAME_FROM_ONLINE_GALLERY, false);

    /// <summary>Sets <see cref="Type"/> for this and for the next scene.</summary>
    public static void Override(PreviousSceneType.PreviousSceneTypes type)
    {
        SetCurrentType(type);
        Type = type;
    }

    private static void SetContext(Scene scene)
    {
        if (UploadedObjectLibrary.IsDownloadedByName(
            DIYSceneCoordinator.DIY_SCENE_NAME_PREFIX + DownloadedScenesTracker.CurrentScene, isScene: true))
            DownloadedScenesTracker.CurrentScene = "";
        if (Settings.GetFlag(OnlineGalleryConstants.CAME_FROM_ONLINE_GALLERY)) currentType = PreviousSceneType.PreviousSceneTypes.Online;
        Type = currentType!.Value;
    }
}
