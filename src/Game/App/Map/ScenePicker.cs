/*
 * Sets up the tabs for the player's scenes and the online gallery, and switches between the map
 * and the main canvas. On creation it hands the gallery generator its helpers and unlocks the
 * online tab if the balloon tutorial is finished. A dot marks that tab until its first click,
 * which is saved as a completed tutorial.
 */
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.App.Storing;
using Game.Gallery;
using Game.Guided;
using Game.UserScenes;
using Trellum.UI;

namespace Game.App.Map;

/// <summary>Holds the player's own scenes and the online gallery, each behind a tab.</summary>
public sealed class ScenePicker : Component
{
    [Setup] private TabOverlay tabOverlay = null!;
    /// <summary>
    /// Identifies both the gallery's section and its tab button, so the two must share this key in
    /// the tab overlay.
    /// </summary>
    [Setup] private string onlineKey = "";
    [Setup] private TutorialManager.Tutorials balloonTutorial;
    [Setup] private SceneObject mainCanvas = null!;
    [Setup] private SceneObject map = null!;
    [Setup] private Button closeButton = null!;
    [Setup] private ConfirmOverlay? confirmOverlay;
    [Setup] private GalleryLoaderUI? loadingScreen;
    [Setup] private DIYSceneDownloader? diySceneDownloader;
    [Setup] private SaveDownloadedObjects? saveDownloadedObjects;
    [Setup] private OnlineGallerySetupManager? onlineGallerySetupManager;

    private OnlineGalleryGenerator? galleryGenerator;
    private Button? onlineButton;

    /// <summary>The gallery began or ended fetching something.</summary>
    public static event Action? OnTabSwitchedEventScene;

    protected override void OnCreated()
    {
        tabOverlay.Initialize();
        UploadedObjectLibrary.Initialize();
        // Looked up after the tab overlay is initialized. If the key has no section, or the
        // section no generator, the result is null and the gallery steps are skipped.
        galleryGenerator = tabOverlay.GetSection(onlineKey)?.Get<OnlineGalleryGenerator>();
        galleryGenerator?.SetUpParameters(new(onlineGallerySetupManager, diySceneDownloader, confirmOverlay, saveDownloadedObjects, loadingScreen, ToggleTabButtons));
        onlineButton = tabOverlay.GetTabButton(onlineKey)?.Get<Button>();
        // Until the balloon tutorial is finished, the button stays as content has set it, and no
        // dot is shown.
        if (onlineButton is null || !TutorialSerializer.HasFinishedTutorial(balloonTutorial)) return;
        onlineButton.Interactable = true;
        if (TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.OnlineHighlight)) return;
        onlineButton.Get<TutorialHighLighter>()?.SetNotificationDotActive(true);
        onlineButton.OnClick += DisableOnlineButtonHighLight;
    }

    /// <summary>Goes from the map straight to the gallery.</summary>
    [Operation]
    public void OpenOnlineGallery()
    {
        map.Active = false;
        mainCanvas.Active = true;
        // The generator receives the close button and the callback that leads back to the map,
        // because on this route closing has to undo the two switches above.
        galleryGenerator?.OnOpenedFromMap(closeButton, OnCloseButtonPressedFromOnlineGallery);
        tabOverlay.ShowSection(onlineKey);
    }

    [Operation]
    public void OnCloseButtonPressedFromOnlineGallery()
    {
        mainCanvas.Active = false;
        map.Active = true;
    }

    /// <summary>The player has seen what the dot on the gallery's tab pointed at.</summary>
    [Operation]
    public void DisableOnlineButtonHighLight()
    {
        if (onlineButton is null) return;
        onlineButton.OnClick -= DisableOnlineButtonHighLight;
        onlineButton.Get<TutorialHighLighter>()?.SetNotificationDotActive(false);
        // Once this is saved, OnCreated stops at its second tutorial check, so the dot doesn't
        // come back.
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.OnlineHighlight);
    }

    /// <summary>
    /// The flag isn't passed on: listeners learn that fetching has begun or ended, but not which of
    /// the two.
    /// </summary>
    private static void ToggleTabButtons(bool isFetching) => OnTabSwitchedEventScene.Raise();
}
