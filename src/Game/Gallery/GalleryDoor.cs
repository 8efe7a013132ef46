using Engine.Objects;
using Game.Post;

namespace Game.Gallery;

/// <summary>A button that leads to the gallery, and is there only if there is one.</summary>
public sealed class GalleryDoor : Component
{
    protected override void OnCreated() => Object.Active = OnlineGalleryStateManager.IsOnlineGalleryActive;
}
