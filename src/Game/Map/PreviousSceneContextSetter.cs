using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.Map;

/// <summary>Tells the next scene what kind of place this one is.</summary>
public sealed class PreviousSceneContextSetter : Component
{
    [Setup] private PreviousSceneType.PreviousSceneTypes type;

    protected override void OnCreated() =>
        PreviousSceneContext.SetCurrentType(
            Settings.GetFlag(OnlineGalleryConstants.CAME_FROM_ONLINE_GALLERY) ? PreviousSceneType.PreviousSceneTypes.Online : type);

    /// <summary>Sets the type that this scene and the next one read.</summary>
    [Operation]
    public void SetTemporaryContext(PreviousSceneType.PreviousSceneTypes context) => PreviousSceneContext.Override(context);
}
