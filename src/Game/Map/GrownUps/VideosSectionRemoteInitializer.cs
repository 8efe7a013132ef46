/*
 * Starts replacing the videos area as soon as the component starts, and again whenever Download is
 * called. The waiting and swapping happen in the routine in RemoteArea, which leaves the present
 * area in place if loading fails.
 */
using Engine.Content;
using Engine.Objects;

namespace Game.Map.GrownUps;

/// <summary>Replaces the videos area by the newest version from the content network.</summary>
[NotForPacks]
public sealed class VideosSectionRemoteInitializer : Component
{
    private const string VIDEO_SECTION_REMOTE_KEY = "videossection";

    [Setup] private AssetReference<SceneObject> videoSectionDataRef;
    [Setup] private SceneObject videoSectionParent = null!;
    [Setup] private Trellum.UI.Overlay videoSectionOverlay = null!;

    protected override void OnStarted() => Download();

    [Operation]
    public void Download()
    {
        // After a successful replacement the old overlay is gone, so further calls do nothing.
        if (videoSectionOverlay.IsDestroyed) return;
        var ageVerifier = videoSectionOverlay.FindAbove<VideosSectionHelper>()?.GetAgeVerifier;
        StartRoutine(
            RemoteArea.Replace(videoSectionOverlay, VIDEO_SECTION_REMOTE_KEY, videoSectionDataRef, videoSectionParent, ageVerifier));
    }
}
