using Engine.Objects;
using Game.GalleryClient;

namespace Game.Gallery;

/// <summary>Hides a button that leads to the gallery if there is no gallery.</summary>
public sealed class HiddenWithoutGallery : Component
{
    protected override void OnCreated() => Object.Active = OnlineGalleryStateManager.IsOnlineGalleryActive;
}
