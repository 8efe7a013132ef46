using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.App.Storing;
using Game.App.Touch;
using Game.Gallery;
using Game.GalleryClient;
using Game.Guided;
using Game.UserScenes;
using Trellum.UI;

namespace Game.Map;

/// <summary>Shows the player's own scenes and the online gallery, each on a tab.</summary>
public sealed class ScenePicker : Component, IDialog
{
    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private string key = "";
    [Setup] private string onlineKey = "";
    [Setup] private TutorialManager.Tutorials balloonTutorial;
    [Setup] private SceneObject mainCanvas = null!;
    [Setup] private SceneObject? map; // hidden while this is open; null if this lies over the map
    [Setup] private Button closeButton = null!;
    [Setup] private DIYSceneCoordinator? diySceneCoordinator;
    [Setup] private ConfirmOverlay? confirmOverlay;
    [Setup] private DIYSceneDownloader? diySceneDownloader;
    [Setup] private SaveDownloadedObjects? saveDownloadedObjects;
    [Setup] private OnlineGallerySetupManager? onlineGallerySetupManager;
    [Setup] private APIUIHandler? sceneDialog;
    [Setup] private InteractionList startLikeTutorial = new();
    [Setup] private InteractionList stopLikeTutorial = new();
    [Setup] private SceneObject? displayImagesErrorMessage; // part of the dialog for a single scene

    private OnlineGalleryGenerator? galleryGenerator;
    private Button? onlineButton;

    /// <summary>Raised when the gallery starts or stops loading.</summary>
    public static event Action? OnTabSwitchedEventScene;

    Trellum.UI.Overlay? IDialog.Panel => tabOverlay;

    bool IDialog.IsOpen => mainCanvas is { IsActive: true };

    protected override void OnCreated()
    {
        tabOverlay.Initialize();
        UploadedObjectLibrary.Initialize();
        diySceneCoordinator?.SetDIYScenesMenu(tabOverlay.GetSection(key)?.Get<DIYScenesMenu>());
        galleryGenerator = tabOverlay.GetSection(onlineKey)?.Get<OnlineGalleryGenerator>();
        galleryGenerator?.SetUpParameters(new(
            ToggleTabButtons, sceneDialog, saveDownloadedObjects, onlineGallerySetupManager, diySceneDownloader, confirmOverlay,
            startLikeTutorial.InvokeAll, stopLikeTutorial.InvokeAll, displayImagesErrorMessage));
        onlineButton = tabOverlay.GetTabButton(onlineKey)?.Get<Button>();
        if (onlineButton is null || !TutorialSerializer.HasFinishedTutorial(balloonTutorial)) return;
        onlineButton.Interactable = true;
        if (TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.OnlineHighlight)) return;
        onlineButton.Object.ShowDot(true);
        onlineButton.OnClick += DisableOnlineButtonHighLight;
    }

    /// <summary>Opens the player's own scenes from the map.</summary>
    [Operation]
    public void OpenOwnScenes()
    {
        ShowPicker(isShown: true);
        tabOverlay.ShowSection(key);
    }

    /// <summary>Opens the online gallery from the map.</summary>
    [Operation]
    public void OpenOnlineGallery()
    {
        ShowPicker(isShown: true);
        galleryGenerator?.OnOpenedFromMap(closeButton, OnCloseButtonPressedFromOnlineGallery);
        tabOverlay.ShowSection(onlineKey);
    }

    [Operation]
    public void OnCloseButtonPressedFromOnlineGallery() => ShowPicker(isShown: false);

    /// <summary>Updates the menu after a scene was downloaded from the gallery.</summary>
    public void UpdateScenes(string sceneName) => diySceneCoordinator?.RefreshDiyScenesMenu(sceneName);

    void IDialog.Close() => closeButton.Click();

    /// <summary>Removes the dot from the gallery's tab for good.</summary>
    [Operation]
    public void DisableOnlineButtonHighLight()
    {
        if (onlineButton is null) return;
        onlineButton.OnClick -= DisableOnlineButtonHighLight;
        onlineButton.Object.ShowDot(false);
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.OnlineHighlight);
    }

    private void ShowPicker(bool isShown)
    {
        map?.Active = !isShown;
        mainCanvas.Active = isShown;
        if (!isShown && InputHandler.Instance is { } input) input.EnableInputs = true; // the gallery's tutorial has disabled it
    }

    private static void ToggleTabButtons(bool isFetching) => OnTabSwitchedEventScene.Raise();
}
