using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Picker;
using Game.Picker.People;
using Game.Post;

namespace Game.Gallery;

/// <summary>A page of the gallery: what others have made, to be looked at and fetched.</summary>
public sealed partial class OnlineGalleryGenerator : Component
{
    private Button? mainCloseButton;
    private Action? onCloseButtonPressed;

    /// <summary>Those that fetch, and show how that goes.</summary>
    public Companions? Helpers { get; private set; }

    /// <summary>The cards by the gallery's ids, in the order in which they came.</summary>
    public OrderedDictionary<string, ObjectGalleryButton> CurrentGalleryButtonsMap { get; } = [];

    protected override void OnCreated()
    {
        FindParts();
        CreateSortingTabs();
        APIUIHandler.OnObjectDownloadedEvent += RefreshCards;
        OnlineGallerySetupManager.OnTabSwitchedEvent += StopFetching;
        OnlineGallerySceneNavigator.OnUnloadEvent += GoOnFetching;
        if (isForScene) ObjectGalleryButton.OnSceneGalleryButtonDeletedEvent += DeleteScene;
    }

    protected override void OnDestroyed()
    {
        APIUIHandler.OnObjectDownloadedEvent -= RefreshCards;
        OnlineGallerySetupManager.OnTabSwitchedEvent -= StopFetching;
        OnlineGallerySceneNavigator.OnUnloadEvent -= GoOnFetching;
        ObjectGalleryButton.OnSceneGalleryButtonDeletedEvent -= DeleteScene;
        ForgetLikeTutorial();
        ForgetCloseButton();
    }

    public void SetUpParameters(Companions companions) => Helpers = companions;

    /// <summary>Lets a button lead back to the map.</summary>
    /// <param name="button">Closes the gallery.</param>
    /// <param name="callback">The gallery was closed.</param>
    public void OnOpenedFromMap(Button button, Action callback)
    {
        ForgetCloseButton();
        (mainCloseButton, onCloseButtonPressed) = (button, callback);
        button.OnClick += OnCloseButtonPressed;
    }

    internal void DownloadDiyObject(string id, string name)
    {
        ObjectPicker.isDownlodedObject = true;
        Helpers?.saveDownloadedObjects?.StartDownload(id, name);
    }

    /// <summary>The player wants to play with something that is here. Its cell comes into view and hops, and so does that of a person.</summary>
    internal void ReturnToGame(string name)
    {
        Helpers?.onlineGallerySetupManager?.Close();
        if (fetchObjectType != ObjectType.Character) ObjectPicker.ObjectInstance?.Get<ObjectPickerRedesigned>()?.ShowOwn(name);
        else if (ObjectPicker.CharacterInstance is { } people && people.GetSilhouette(name) is { } somebody)
        {
            people.ShowCharacter(somebody);
            (somebody as CharacterSpawnerButton)?.Hop();
        }
    }

    private void OnCloseButtonPressed()
    {
        var callback = onCloseButtonPressed;
        ForgetCloseButton();
        callback.Raise();
    }

    private void ForgetCloseButton()
    {
        mainCloseButton?.OnClick -= OnCloseButtonPressed;
        (mainCloseButton, onCloseButtonPressed) = (null, null);
    }

    private void RefreshCards()
    {
        foreach (var card in CurrentGalleryButtonsMap.Values) card.SetDownloadStatus();
    }

    /// <summary>What the gallery's page works with.</summary>
    /// <param name="downloadingGalleryItemsCallback">Hears that the page is about to ask for its cards (false), and that the first of them are there (true).</param>
    /// <param name="downloadConfirmationOverlay">Shows a thing from close by, and how it comes.</param>
    /// <param name="teachFirstHeart">A scene that the player knows is there, and has no heart yet.</param>
    /// <param name="stopTeaching">The player does something else.</param>
    /// <param name="displayImagesErrorMessage">Says in the dialog that a scene's large pictures can't be had.</param>
    public sealed record Companions(
        Action<bool> downloadingGalleryItemsCallback, APIUIHandler? downloadConfirmationOverlay, SaveDownloadedObjects? saveDownloadedObjects, OnlineGallerySetupManager? onlineGallerySetupManager,
        DIYSceneDownloader? sceneDownloader = null, ConfirmOverlay? uploadedByUserConfirmOverlay = null, Action? teachFirstHeart = null, Action? stopTeaching = null, SceneObject? displayImagesErrorMessage = null);
}
