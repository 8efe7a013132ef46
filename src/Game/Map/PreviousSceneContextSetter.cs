using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.Map;

/// <summary>Stands in the scenes that one comes from, and says what they are.</summary>
public sealed class PreviousSceneContextSetter : Component
{
    [Setup] private PreviousSceneType.PreviousSceneTypes type;

    protected override void OnCreated() =>
        PreviousSceneContext.Announce(Settings.GetFlag(OnlineGalleryConstants.CAME_FROM_ONLINE_GALLERY) ? PreviousSceneType.PreviousSceneTypes.Online : type);

    /// <summary>This once the player comes from another kind of place.</summary>
    [Operation]
    public void SetTemporaryContext(PreviousSceneType.PreviousSceneTypes context) => PreviousSceneContext.Override(context);
}
