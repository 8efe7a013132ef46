using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.GalleryClient;
using Game.Picker;
using Game.Picker.People;

namespace Game.Gallery;

/// <summary>A page of the gallery, with objects or scenes by other players that can be downloaded.</summary>
public sealed partial class OnlineGalleryGenerator : Component
{
    private Button? mainCloseButton;
    private Action? onCloseButtonPressed;

    /// <summary>The components that download items and show the progress.</summary>
    public PageServices? Helpers { get; private set; }

    /// <summary>The cards by the gallery's ids, in the order in which they were created.</summary>
    public OrderedDictionary<string, ObjectGalleryButton> CurrentGalleryButtonsMap { get; } = [];

    protected override void OnCreated()
    {
        FindComponents();
        CreateSortingTabs();
        APIUIHandler.OnObjectDownloadedEvent += RefreshCards;
        OnlineGallerySetupManager.OnTabSwitchedEvent += StopFetching;
        OnlineGallerySceneNavigator.OnUnloadEvent += ResumeFetching;
        if (isForScene) ObjectGalleryButton.OnSceneGalleryButtonDeletedEvent += DeleteScene;
    }

    protected override void OnDestroyed()
    {
        APIUIHandler.OnObjectDownloadedEvent -= RefreshCards;
        OnlineGallerySetupManager.OnTabSwitchedEvent -= StopFetching;
        OnlineGallerySceneNavigator.OnUnloadEvent -= ResumeFetching;
        ObjectGalleryButton.OnSceneGalleryButtonDeletedEvent -= DeleteScene;
        UnsubscribeFromLikeTutorial();
        UnsubscribeFromCloseButton();
    }

    public void SetUpParameters(PageServices services) => Helpers = services;

    /// <summary>Makes a button return to the map.</summary>
    /// <param name="button">Closes the gallery.</param>
    /// <param name="callback">Called when the gallery was closed.</param>
    public void OnOpenedFromMap(Button button, Action callback)
    {
        UnsubscribeFromCloseButton();
        mainCloseButton = button;
        onCloseButtonPressed = callback;
        button.OnClick += OnCloseButtonPressed;
    }

    internal void DownloadDiyObject(string id, string name)
    {
        ObjectPicker.isDownlodedObject = true;
        Helpers?.saveDownloadedObjects?.StartDownload(id, name);
    }

    /// <summary>Closes the gallery, and shows the object or character in the catalogue.</summary>
    internal void ReturnToGame(string name)
    {
        Helpers?.onlineGallerySetupManager?.Close();
        if (fetchObjectType != ObjectType.Character) ObjectPicker.ObjectInstance?.Get<ObjectPickerRedesigned>()?.ShowOwnItem(name);
        else if (ObjectPicker.CharacterInstance is { } characters && characters.GetSilhouette(name) is { } character)
        {
            characters.ShowCharacter(character);
            (character as CharacterSpawnerButton)?.PlayReturnAnimation();
        }
    }

    private void OnCloseButtonPressed()
    {
        var callback = onCloseButtonPressed;
        UnsubscribeFromCloseButton();
        callback.Raise();
    }

    private void UnsubscribeFromCloseButton()
    {
        mainCloseButton?.OnClick -= OnCloseButtonPressed;
        mainCloseButton = null;
        onCloseButtonPressed = null;
    }

    private void RefreshCards()
    {
        foreach (var card in CurrentGalleryButtonsMap.Values) card.SetDownloadStatus();
    }

    /// <summary>The components and callbacks that a page of the gallery needs.</summary>
    /// <param name="downloadingGalleryItemsCallback">
    /// Called with false before the cards are requested, and with true when the first ones exist.
    /// </param>
    /// <param name="downloadConfirmationOverlay">Shows an item and the progress of its download.</param>
    /// <param name="startLikeTutorial">Starts the hint how to like a scene.</param>
    /// <param name="stopLikeTutorial">Ends that hint.</param>
    /// <param name="displayImagesErrorMessage">Shown in the dialog if a scene's large pictures can't be loaded.</param>
    public sealed record PageServices(
        Action<bool> downloadingGalleryItemsCallback, APIUIHandler? downloadConfirmationOverlay,
        SaveDownloadedObjects? saveDownloadedObjects, OnlineGallerySetupManager? onlineGallerySetupManager,
        DIYSceneDownloader? sceneDownloader = null, ConfirmOverlay? uploadedByUserConfirmOverlay = null,
        Action? startLikeTutorial = null, Action? stopLikeTutorial = null, SceneObject? displayImagesErrorMessage = null);
}
