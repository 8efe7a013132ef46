/*
 * Photographs the current place for the menu and for uploads when overlays close or certain
 * buttons are pressed. OnCreated picks the name for the files and destroys the object if there is
 * none. The triggers all lead to TakePicture, which restarts one routine; that routine waits,
 * checks the minimum interval and captures the view. Encoding and writing then happen on another
 * thread, chained through pendingWrites, which the reading methods wait for before they touch the
 * files.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Services;
using Game.Diy.ToyCamera;
using Game.Kitchen.Collections;

namespace Game.UserScenes;

/// <summary>Takes pictures of own scenes and of theme places, whenever the player has changed something or leaves.</summary>
public sealed partial class DIYSceneSerializer : Component
{
    /// <summary>
    /// Both sizes have the proportions 4:3, so shrinking 960 x 720 to 320 x 240 divides each side
    /// by three without distortion. Keep the proportions equal when changing either.
    /// </summary>
    private const int SCREENSHOT_WIDTH = 960;
    private const int SCREENSHOT_HEIGHT = 720;
    private const int ThumbnailWidth = 320;
    private const int ThumbnailHeight = 240;
    /// <summary>
    /// Only the default for minScreenshotIntervalSeconds, which is the value that is compared.
    /// </summary>
    private const float THUMBNAIL_SAVING_THRESHOLD = 2;

    [Setup] private float screenshotDelay = 0.5f;
    [Setup] private float minScreenshotIntervalSeconds = THUMBNAIL_SAVING_THRESHOLD;

    /// <summary>Replaces the scene's name in the names of the files, unless empty.</summary>
    [Setup] private string screenshotNameOverride = "";

    [Setup] private List<Trellum.UI.Overlay> overlays = [];
    [Setup] private List<Button> buttons = [];
    [Setup] private Button? exitButton;

    /// <summary>
    /// Set once in OnCreated. Empty means that there is nothing to photograph here.
    /// </summary>
    private string saveFileName = "";
    private DateTime lastScreenShotTime;
    private Routine? captureRoutine;
    private CollectionsListOverlay? collections;

    protected override void OnCreated()
    {
        // Places that aren't saved, and saved ones that are neither own scenes nor theme places,
        // keep the empty name. The override doesn't change that, as it is read only inside this
        // condition.
        if (PlaceName.Current is { IsSaved: true } place && (place.IsOwn || place.IsTheme))
        {
            saveFileName = screenshotNameOverride != "" ? screenshotNameOverride
                : place.IsOwn ? DIYSceneCoordinator.CurrentDiySceneName
                : place.Scene;
            foreach (var overlay in overlays) overlay.OnDismissedEvent += SaveWithDelay;
            foreach (var button in buttons) button.OnClick += SaveWithDelay;
            exitButton?.OnClick += SaveImmediate;
        }
        // Also catches a place that qualified but whose name turned out empty. OnDestroyed then
        // takes back the subscriptions made above.
        if (saveFileName == "") Object.Destroy();
    }

    protected override void OnStarted()
    {
        // Kept in a field so that OnDestroyed unsubscribes from this same overlay, whatever
        // Instance returns by then.
        collections = CollectionsListOverlay.Instance;
        collections?.OnDismissedEvent += SaveWithDelay;
    }

    protected override void OnDestroyed()
    {
        collections?.OnDismissedEvent -= SaveWithDelay;
        foreach (var overlay in overlays) overlay.OnDismissedEvent -= SaveWithDelay;
        foreach (var button in buttons) button.OnClick -= SaveWithDelay;
        exitButton?.OnClick -= SaveImmediate;
    }

    /// <summary>Takes a picture after a short delay, which starts again with each call.</summary>
    [Operation]
    public void SaveWithDelay() => TakePicture(screenshotDelay);

    /// <summary>Takes a picture at the end of this frame.</summary>
    [Operation]
    public void SaveImmediate() => TakePicture(0);

    [Operation]
    public void ForceSave() => SaveImmediate();

    private void TakePicture(float delay)
    {
        // Stopping the earlier routine merges quick changes: with a delay of 0.5 s, calls at 0 s
        // and 0.3 s give one picture at about 0.8 s. An immediate save likewise replaces a delayed
        // one that is still waiting.
        StopRoutine(captureRoutine);
        if (IsActiveAndEnabled) captureRoutine = StartRoutine(CaptureAfterDelay(delay));
    }

    private IEnumerator<Wait> CaptureAfterDelay(float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        // Lets the other work of this frame finish first, so that changes made by the same click
        // can be in the picture.
        yield return Wait.EndOfFrame;
        // Duration makes the difference positive. If the clock is set back by an hour, the
        // distance is 3600 s and a picture is allowed, whereas -3600 would count as too soon for
        // the whole hour. A request that comes too early is dropped, not postponed. The first one
        // passes, as lastScreenShotTime starts at the earliest date.
        if ((ExternalServices.Now - lastScreenShotTime).Duration().TotalSeconds < minScreenshotIntervalSeconds
            || Camera.Main is not { } camera)
            yield break;
        lastScreenShotTime = ExternalServices.Now;
        var picture = CapturePicture(camera);
        // A local copy, so that the waiting task holds only the picture and the name, not this
        // component, which may be destroyed before the task runs.
        var name = saveFileName;
        // Each write starts after the one before it. SaveNewest moves the older pictures along by
        // one name, so two running at once could overwrite or lose some. It also destroys the
        // picture, which must not be used here afterwards.
        pendingWrites = pendingWrites.ContinueWith(_ => SaveNewest(picture, name), TaskScheduler.Default);
        Loads.Follow(pendingWrites);
    }

    /// <summary>Returns a picture of the middle of the view, without the user interface and without photos that aren't uploaded.</summary>
    private static Picture CapturePicture(Camera camera)
    {
        var view = camera.View;
        var half = new Vector2(SCREENSHOT_WIDTH, SCREENSHOT_HEIGHT) / 2;
        // Takes the largest 4:3 area that fits the view. For a view of 16 x 9 the factors are
        // 16/960 = 0.0167 and 9/720 = 0.0125; the smaller gives a half size of 6 x 4.5, so the
        // full height is taken and 2 units are cut off at either side.
        half *= MathF.Min(view.Size.X / SCREENSHOT_WIDTH, view.Size.Y / SCREENSHOT_HEIGHT);
        var privatePrints = Scenes.All<PolaroidCreator>().FindAll(static print => print.IsPrivate);
        foreach (var print in privatePrints) print.IsPhotoVisible = false;
        try
        {
            return camera.Capture(
                SCREENSHOT_WIDTH, SCREENSHOT_HEIGHT, new Bounds(view.Center - half, view.Center + half), withInterface: false);
        }
        finally
        {
            // In a finally block, so that the player sees the photos again even if the capture
            // throws.
            foreach (var print in privatePrints) print.IsPhotoVisible = true;
        }
    }
}
