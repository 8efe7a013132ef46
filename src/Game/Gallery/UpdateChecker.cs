using Engine.Objects;

namespace Game.Gallery;

/// <summary>Begins the gallery once all of it is there, with the section from which something was fetched last.</summary>
public sealed class UpdateChecker : Component
{
    [Setup] private OnlineGallerySetupManager onlineGallerySetupManager = null!;

    protected override void OnStarted()
    {
        onlineGallerySetupManager.Initialize();
        onlineGallerySetupManager.OpenLastSelectedSection();
    }
}
