/*
 * Shows one place of the menu and decides what a press on it does. ThemeButtonsCreator copies it
 * and calls Draw, which stores the place, the scene list, the callback and the dialog that the
 * press handlers read later, so Draw has to come before any press. Free places and those on the
 * device go straight to the callback; for others the dialog opens first, and confirming it runs
 * the same callback.
 */
using Analytics;
using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Services;
using Game.App.Storing;
using Game.UserScenes;

namespace Game.Map;

/// <summary>A place in the menu of cities or festivals.</summary>
public sealed class ThemeMenuButton : Component
{
    [Setup] private Label nameText = null!;
    [Setup] private Image icon = null!;
    [Setup] private SceneObject comingSoonObject = null!;
    [Setup] private SceneObject comingNextObject = null!;
    [Setup] private string thumbnailDirectory = "SavedPictures";
    [Setup] private Button downloadButton = null!;
    [Setup] private SceneObject notificationDot = null!;
    [Setup] private SceneObject newLabel = null!;
    [Setup] private SceneObject updatedLabel = null!;
    [Setup] private Animator? animator;

    private RemoteSceneData sceneData = null!;
    private RemoteScenesList remoteScenesList = null!;
    private RemoteSceneType sceneType;
    private Action<RemoteSceneData>? onPressedCallback;
    private ConfirmOverlay? downloadConfirmationOverlay;
    private bool ifFreeScene;

    private Button Button => Get<Button>()!;

    protected override void OnCreated()
    {
        // Both buttons share one handler, so the download button follows the same path as the
        // whole entry.
        Button.OnClick += ShowDownloadConfirmation;
        downloadButton.OnClick += ShowDownloadConfirmation;
    }

    /// <summary>
    /// Releases the screenshot that ShowIcon registered under this object.
    /// </summary>
    protected override void OnDestroyed() => TextureMemoryManager.ReleaseAllAsync(Object);

    /// <param name="scene">The place to show.</param>
    /// <param name="places">The scene list, which knows which places are new and which the player has noticed.</param>
    /// <param name="theme">The kind of menu.</param>
    /// <param name="onPressed">Called to open the place; null if it can't be visited yet.</param>
    /// <param name="isComingSoon">Whether the place is only announced.</param>
    /// <param name="isComingNext">Whether the place can be previewed but not visited.</param>
    /// <param name="dialog">The dialog that describes the place.</param>
    /// <param name="isFree">Whether the place opens without that dialog.</param>
    public void Draw(
        RemoteSceneData scene, RemoteScenesList places, RemoteSceneType theme, Action<RemoteSceneData>? onPressed = null,
        bool isComingSoon = false, bool isComingNext = false, ConfirmOverlay? dialog = null, bool isFree = false)
    {
        sceneData = scene;
        remoteScenesList = places;
        sceneType = theme;
        onPressedCallback = onPressed;
        downloadConfirmationOverlay = dialog;
        ifFreeScene = isFree;
        nameText.Text = scene.Name;
        ShowIcon();
        comingSoonObject.Active = isComingSoon;
        comingNextObject.Active = isComingNext;
        // A free place has a callback but isFree is true, so this is false: it gets neither dot
        // nor label, whatever the scene list says. The same holds for places without a callback.
        var canBeNew = onPressed is not null && !isFree;
        SetNewNotificationActive(
            canBeNew && places.IsNewOrUpdatedScene(scene),
            canBeNew ? places.GetNewSceneState(scene) : RemoteScenesList.NewSceneStates.None);
        // Places that can't be visited keep the template's settings for both buttons.
        if (onPressed is null) return;
        Button.Interactable = true;
        downloadButton.Object.Active = !RemoteScenesList.IsOnDevice(scene);
    }

    public void ResetButtonAnimations() => animator?.ShowReleased();

    public void ReturnToNormal() => animator?.ReturnToNormal();

    /// <summary>Shows the player's last picture of the place, or the icon from the scene list if there is none.</summary>
    private void ShowIcon()
    {
        var screenshot = SerDes.DeserializeImage($"{thumbnailDirectory}/{sceneData.sceneName}.png");
        // Only the screenshot loaded here is registered for release. The fallback icon belongs to
        // the scene list, which other buttons may still use.
        if (screenshot is not null) TextureMemoryManager.Add(screenshot, Object);
        icon.Picture = screenshot ?? sceneData.icon;
    }

    private void SetNewNotificationActive(bool active, RemoteScenesList.NewSceneStates state)
    {
        // The dot goes once the player has pressed the place, while the label depends only on the
        // state. With None, both labels stay as they are in the template.
        notificationDot.Active = active && !remoteScenesList.HasShownHighlightForNewOrUpdatedScene(sceneData);
        if (state == RemoteScenesList.NewSceneStates.Updated) updatedLabel.Active = active;
        if (state == RemoteScenesList.NewSceneStates.New) newLabel.Active = active;
    }

    private void ShowDownloadConfirmation()
    {
        // Recorded before the choice below, so a place counts as noticed even if the player then
        // dismisses the dialog.
        remoteScenesList.AddToHighlightShowScenesList(sceneData.sceneName);
        notificationDot.Active = false;
        // Nothing needs confirming here, so the dialog and its analytics events are skipped.
        if (ifFreeScene || RemoteScenesList.IsOnDevice(sceneData)) DownloadScene();
        else ActuallyShowConfirmationOverlay();
    }

    /// <summary>
    /// Does nothing for places without a callback, so confirming the dialog of a place that is
    /// coming next opens nothing.
    /// </summary>
    private void DownloadScene() => onPressedCallback?.Invoke(sceneData);

    private void ActuallyShowConfirmationOverlay()
    {
        // Prevents a second press on this button while the dialog is open; the dismiss callback
        // below makes it interactable again.
        Button.Interactable = false;
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.MAP_BUTTON_PRESS_EVENT,
            new(AnalyticsKeys.MAP_BUTTON_NAME_PARAM, sceneData.Name), new(AnalyticsKeys.MAP_BUTTON_SOURCE, sceneType.ToString()));
        if (downloadConfirmationOverlay is not { } dialog) return;
        // The menu's buttons share the dialog, so its text and callbacks are set at each opening.
        dialog.Show(
            callback: DownloadScene, message: nameText.Text, title: "Download Scene", imageType: ConfirmOverlay.ImageType.Rectangle,
            onDismissCallback: OnSceneDownloadConfirmationOverlayClosed);
        // Optional part of the dialog; without it, only the general message and title appear.
        dialog.Get<SceneDownloadConfirmationOverlay>()?.Show(sceneData);
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.SCENE_DOWNLOAD_CONFIRMATION_OVERLAY_OPENED,
            new AnalyticsLogger.Parameter(AnalyticsKeys.SCENE_NAME_PARAM, sceneData.sceneName));
    }

    private void OnSceneDownloadConfirmationOverlayClosed()
    {
        AnalyticsLogger.LogEvent(AnalyticsKeys.SCENE_DOWNLOAD_CONFIRMATION_OVERLAY_CLOSED);
        // The dialog isn't part of this button and may close after the button was destroyed, when
        // its Button must no longer be touched.
        if (!IsDestroyed) Button.Interactable = true;
    }
}
