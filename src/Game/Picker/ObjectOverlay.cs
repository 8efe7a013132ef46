using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Behaviours.Reactions;
using Game.Characters;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;
using static Game.GalleryClient.ObjectDataToUpload;

namespace Game.Picker;

/// <summary>Shows an own item or character enlarged, beside the place, where it can be spawned, edited, uploaded and deleted.</summary>
public sealed partial class ObjectOverlay : Component
{
    private const string PRODUCT_ANIM_TRIGGER_NAME = "OnDiyObjectSpawned";

    [Setup] private Label objectNameText = null!;
    [Setup] private SceneObject displayArea = null!;
    [Setup] private Button spawnButton = null!;
    [Setup] private Button editButton = null!;
    [Setup] private Button uploadButton = null!;
    [Setup] private Button deleteObjectButton = null!;
    [Setup] private SceneObject? noEntrySign; // covers the upload button if the item came from the gallery
    [Setup] private SceneObject? alreadyUploadedSign; // covers the upload button if the item was uploaded already
    [Setup] private SceneObject diyObjectCounter = null!;
    [Setup] private Label diyObjectCounterText = null!;
    [Setup] private EnableDisable? smoke; // shown whenever something is spawned or removed

    private Trellum.UI.Overlay overlay = null!;
    private string currentObjectID = ""; // the full name
    private SceneObject? currentGO; // the preview
    private DIYSpawnButton? currentButton; // the cell of an item; null for a character
    private HashSet<SceneObject> existingCopies = []; // copies that were in the place before the overlay was opened

    /// <summary>All copies of the item in the open place.</summary>
    private IEnumerable<SceneObject> Copies =>
        currentButton.Alive() is { } cell && DIYObjectLibrary.Instance?.GetClones(cell.DiyObjectType, cell.Name) is { } all
            ? all.Where(static clone => clone is { IsDestroyed: false, IsActive: true })
            : [];

    private Vector2 DisplaySize => Frame.Of(displayArea).Size;

    protected override void OnCreated()
    {
        overlay = Get<Trellum.UI.Overlay>()!;
        overlay.OnDismissedEvent += OnDismissed;
        spawnButton.OnClick += Spawn;
        editButton.OnClick += EditObject;
        customizeButton.OnClick += CustomizeObject;
        uploadButton.OnClick += ShowUploadConfirmation;
        deleteObjectButton.OnClick += ShowDeleteConfirmation;
        DIYObject.onDiyObjectDeletedStaticEvent += OnDeleted;
        DIYObjectUploader.OnReturnUploadResponseEvent += DisableUploadButton;
        SubscribeToCharacters();
    }

    protected override void OnDestroyed()
    {
        DIYObject.onDiyObjectDeletedStaticEvent -= OnDeleted;
        DIYObjectUploader.OnReturnUploadResponseEvent -= DisableUploadButton;
        UnsubscribeFromCharacters();
    }

    /// <summary>Keeps the number of copies up to date, since they can be eaten or thrown away while the overlay is open.</summary>
    protected override void OnFrame()
    {
        if (overlay.IsOverlayActive) ShowCount();
    }

    /// <param name="item">An instance with the item's appearance. It isn't needed after the call.</param>
    /// <param name="button">The item's cell in the catalogue.</param>
    public void Initialize(SceneObject item, DIYSpawnButton button)
    {
        currentButton = button;
        currentCharacter = null;
        existingCopies = [.. Copies];
        SetUpObjectOverlay(ObjectPreview.Make(item, displayArea, DisplaySize), button.Name, button.DisplayName);
    }

    private void SetUpObjectOverlay(SceneObject preview, string objectID, string displayName)
    {
        smoke?.Disable();
        currentGO.Alive()?.Destroy();
        currentGO = preview;
        currentObjectID = objectID;
        objectNameText.Text = displayName;
        UpdateButtons();
        UpdateUploadButton();
        ShowCount();
        Foreground.PlaceButtons.Add(this);
        FreePlaceFinder.PanelsAtTheRight.Add(this);
        overlay.Show();
    }

    private void Spawn()
    {
        smoke?.Disable();
        smoke?.Enable();
        if (currentCharacter is null) SpawnObject();
        else SpawnCharacter();
    }

    /// <summary>Spawns another copy of the item. For furniture and stickers the overlay closes, as the player has to place them.</summary>
    private void SpawnObject()
    {
        if (currentButton.Alive() is not { } cell) return;
        if (DiyObjectTypeHelper.isFurniture(cell.DiyObjectType) || DiyObjectTypeHelper.isBackground(cell.DiyObjectType)) overlay.Dismiss();
        cell.OnButtonPressed(dragOnSpawn: false);
    }

    private void EditObject()
    {
        overlay.Dismiss();
        currentButton.Alive()?.EditObject();
        currentCharacter.Alive()?.EditObject();
    }

    private void ShowDeleteConfirmation()
    {
        currentButton.Alive()?.ShowDeleteConfirmation(onCancel: null);
        currentCharacter.Alive()?.ShowDeleteConfirmation();
    }

    private void ShowUploadConfirmation()
    {
        currentButton.Alive()?.ShowUploadConfirmation(onCancel: null);
        currentCharacter.Alive()?.ShowUploadConfirmation();
    }

    /// <summary>Enables the upload button, unless the gallery has the item in its present state.</summary>
    private void UpdateUploadButton()
    {
        var key = DIYObjectLibrary.GetNameWithoutDeviceId(currentObjectID);
        var state = UploadedObjectLibrary.GetState(key, isScene: false);
        uploadButton.Interactable = UploadedObjectLibrary.CanBeUploaded(key, isScene: false);
        noEntrySign?.Active = state == nameof(ObjectUploadingState.downloaded);
        alreadyUploadedSign?.Active = state == nameof(ObjectUploadingState.uploaded);
    }

    /// <summary>Shows how many copies of the item are in the place.</summary>
    private void ShowCount()
    {
        var count = Copies.Count();
        diyObjectCounter.Active = count > 0;
        diyObjectCounterText.Text = $"{count}";
    }

    private void DisableUploadButton(string response, bool shouldShowUploadingUI) => UpdateUploadButton();

    private void OnDeleted(DIYObject item)
    {
        if (overlay.IsOverlayActive && item.Name == currentObjectID) overlay.Dismiss();
    }

    /// <summary>Plays an animation on all copies that were spawned while the overlay was open.</summary>
    private void OnDismissed()
    {
        Foreground.PlaceButtons.Remove(this);
        FreePlaceFinder.PanelsAtTheRight.Remove(this);
        foreach (var copy in Copies.Except(existingCopies)) copy.Get<Animator>()?.SetTrigger(PRODUCT_ANIM_TRIGGER_NAME);
    }
}
