using Engine.Objects;

namespace Game.Gallery;

/// <summary>Sets up the gallery when its scene has loaded, and opens the section from which something was downloaded last.</summary>
public sealed class UpdateChecker : Component
{
    [Setup] private OnlineGallerySetupManager onlineGallerySetupManager = null!;

    protected override void OnStarted()
    {
        onlineGallerySetupManager.Initialize();
        onlineGallerySetupManager.OpenLastSelectedSection();
    }
}
