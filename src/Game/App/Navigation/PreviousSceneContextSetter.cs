using Engine.Objects;
using Engine.Storage;

namespace Game.App.Navigation;

/// <summary>Stands in the scenes that one comes from, and says what they are.</summary>
public sealed class PreviousSceneContextSetter : Component
{
    [Setup] private PreviousSceneType.PreviousSceneTypes type;

    protected override void OnCreated() =>
        PreviousSceneContext.Announce(Settings.GetFlag(PreviousSceneContext.CameFromOnlineGallery) ? PreviousSceneType.PreviousSceneTypes.Online : type);

    [Operation]
    public void SetTemporaryContext(PreviousSceneType.PreviousSceneTypes context) => PreviousSceneContext.Type = context;
}
