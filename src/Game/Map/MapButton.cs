using Engine.Animation;
using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Characters;
using Game.UserScenes;

namespace Game.Map;

/// <summary>A place on the map. The downloaded scene list says whether it is open, coming next or coming soon.</summary>
public class MapButton : Component
{
    [Setup] private AssetReference<RemoteSceneData> sceneDataAssetRef;
    [Setup] protected bool isOffline;
    [Setup] private SceneObject? comingSoon;
    [Setup] private SceneObject? comingNext;
    [Setup] private Skin? unlockedSkin;
    [Setup] private Skin? comingSoonSkin;
    [Setup] private Controller? normalAnimator;
    [Setup] private SceneObject? notificationDot;
    [Setup] private SceneObject? newLabel;
    [Setup] private SceneObject? updatedLabel;
    [Setup] protected SceneObject? displayDownloadButton;
    [Setup] protected Button? button;
    [Setup] private Animator? buttonAnimator;

    protected RemoteSceneData? sceneData;
    protected RemoteScenesList? remoteScenesList;
    protected SceneDownloadConfirmationOverlay? sceneDownloadConfirmationOverlay;

    private Action<RemoteSceneData, MapButton>? onButtonPressedCallback;
    private Action? ifNewSceneCallBack;
    private Reskinner? reskinner;
    private bool isBeingOpened;

    /// <summary>Raised when a finger touches a place's button.</summary>
    public static event Action<MapButton>? OnTapDownEvent;

    public Button? UIButton => button;

    /// <summary>Whether the player has just confirmed the visit elsewhere, so that no dialog is needed.</summary>
    public virtual bool IsConfirmed => false;

    /// <summary>Whether the place is announced but can't be visited yet.</summary>
    public bool isComingNext { get; private set; }

    protected override void OnCreated()
    {
        button ??= Object.FindBelow<Button>(inactiveToo: true);
        buttonAnimator ??= button?.Get<Animator>();
        reskinner = Object.FindBelow<Reskinner>(inactiveToo: true);
    }

    protected override void OnEnabled()
    {
        if (RemoteScenesInitializer.state is RemoteScenesInitializer.State.Error or RemoteScenesInitializer.State.Uninitialized)
            RemoteScenesInitializer.Instance?.Download();
    }

    protected override void OnDestroyed() => DeregisterEvents();

    /// <param name="onButtonPressed">Called when the button is pressed.</param>
    /// <param name="confirmationOverlay">The dialog that offers the download.</param>
    /// <param name="ifNewScene">Called if the place is new and the player hasn't noticed it yet.</param>
    public void Initialize(
        Action<RemoteSceneData, MapButton> onButtonPressed, SceneDownloadConfirmationOverlay? confirmationOverlay,
        Action? ifNewScene = null)
    {
        onButtonPressedCallback = onButtonPressed;
        sceneDownloadConfirmationOverlay = confirmationOverlay;
        ifNewSceneCallBack = ifNewScene ?? ifNewSceneCallBack;
        RemoteScenesInitializer.OnLoadedEvent += OnRemoteScenesDataDownloaded;
        if (RemoteScenesInitializer.state == RemoteScenesInitializer.State.Initialized) OnRemoteScenesDataDownloaded();
        else LockAsComingSoon();
    }

    public void DeregisterEvents() => RemoteScenesInitializer.OnLoadedEvent -= OnRemoteScenesDataDownloaded;

    [Operation]
    public void OnTapDown() => OnTapDownEvent.Raise(this);

    [Operation]
    public virtual void OnButtonPressed()
    {
        if (sceneData is null) return;
        isBeingOpened = true;
        remoteScenesList?.AddToHighlightShowScenesList(sceneData.sceneName);
        notificationDot.Show(false);
        SetInteractable(false);
        onButtonPressedCallback?.Invoke(sceneData, this);
    }

    /// <summary>Enables the button again after the player has cancelled the visit.</summary>
    public void OnConfirmationOverlayDismissedEvent()
    {
        if (isBeingOpened) SetInteractable(true);
        isBeingOpened = false;
    }

    /// <summary>Enables or disables the button while another part of the map is used.</summary>
    public void ToggleMapButtons(bool isEnabled) => button?.Enabled = isEnabled;

    public void ForcePress() => button?.Click();

    /// <summary>Called when the scene list was downloaded, or when that has failed.</summary>
    protected virtual void OnRemoteScenesDataDownloaded()
    {
        remoteScenesList = RemoteScenesInitializer.remoteScenesData;
        // Places that are part of the game open without a network. The others wait for the next attempt.
        if (RemoteScenesInitializer.state == RemoteScenesInitializer.State.Initialized) DeregisterEvents();
        else if (!isOffline) return;
        if (sceneDataAssetRef.IsValid) sceneDataAssetRef.Load().Completed += load => OnRemoteSceneDataLoaded((Load<RemoteSceneData>)load);
        else LockAsComingSoon();
    }

    protected virtual void OnRemoteSceneDataLoaded(Load<RemoteSceneData> load)
    {
        if (IsDestroyed) return;
        sceneData = load.Result ?? sceneData;
        if (sceneData is not null && IsPlayable(sceneData)) Unlock(sceneData);
        else if (remoteScenesList?.IsComingNextMapScene(sceneData) == true || remoteScenesList?.IsComingNextThemeScene(sceneData) == true)
            LockAsComingNext();
        else LockAsComingSoon();
    }

    protected virtual void ApplyUnlockedSkin()
    {
        if (unlockedSkin is not null) reskinner?.Skin(unlockedSkin);
        if (normalAnimator is not null && buttonAnimator is not null) buttonAnimator.Controllers = [normalAnimator];
        displayDownloadButton.Show(sceneData is not null && !RemoteScenesList.IsOnDevice(sceneData));
    }

    protected void LockAsComingSoon()
    {
        isComingNext = false;
        comingSoon.Show(true);
        comingNext.Show(false);
        SetInteractable(false);
        ShowLocked(comingSoonSkin);
    }

    protected void LockAsComingNext()
    {
        isComingNext = true;
        comingSoon.Show(false);
        comingNext.Show(true);
        SetInteractable(true);
        ShowLocked(unlockedSkin);
    }

    /// <summary>Whether the place is available and its scene is part of the game or can be downloaded.</summary>
    private bool IsPlayable(RemoteSceneData scene) =>
        (remoteScenesList?.IsAvailableMapScene(scene) == true || RemoteScenesInitializer.Instance?.IsOfflineScene(scene) == true)
        && (scene.CatalogPath != "" || Scenes.Exists(scene.sceneName));

    private void Unlock(RemoteSceneData scene)
    {
        isComingNext = false;
        comingSoon.Show(false);
        comingNext.Show(false);
        SetInteractable(true);
        buttonAnimator?.Enabled = true;
        if (remoteScenesList is not null)
            SetNewScene(remoteScenesList.IsNewOrUpdatedScene(scene), remoteScenesList.GetNewSceneState(scene));
        ApplyUnlockedSkin();
    }

    private void ShowLocked(Skin? skin)
    {
        if (skin is not null) reskinner?.Skin(skin);
        buttonAnimator?.Enabled = false;
        displayDownloadButton.Show(false);
    }

    private void SetNewScene(bool active, RemoteScenesList.NewSceneStates state)
    {
        var isNoticed = remoteScenesList!.HasShownHighlightForNewOrUpdatedScene(sceneData!);
        notificationDot.Show(active && !isNoticed);
        if (active && !isNoticed) ifNewSceneCallBack.Raise();
        if (state == RemoteScenesList.NewSceneStates.Updated) updatedLabel.Show(active);
        if (state == RemoteScenesList.NewSceneStates.New) newLabel.Show(active);
    }

    private void SetInteractable(bool isEnabled) => button?.Interactable = isEnabled;
}
