/*
 * Waits one frame in a routine each time the component is enabled or the operation is called, then
 * has the generator show its like tutorial and initialize the gallery.
 */
using Engine.Objects;

namespace Game.Gallery;

/// <summary>Loads the page of scenes whenever it is shown.</summary>
public sealed class SceneGalleryInitializationHelper : Component
{
    [Setup] private OnlineGalleryGenerator onlineGalleryGenerator = null!;

    protected override void OnEnabled() => InitializeSceneGallery();

    [Operation]
    public void InitializeSceneGallery() => StartRoutine(InitializeLater());

    private IEnumerator<Wait> InitializeLater()
    {
        yield return Wait.Frame;
        onlineGalleryGenerator.ShowLikeTutorialOnce();
        onlineGalleryGenerator.InitializeGallery();
    }
}
