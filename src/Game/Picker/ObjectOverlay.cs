using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Gallery;
using Game.WorldModel.Made;
using static Game.Gallery.ObjectDataToUpload;

namespace Game.Picker;

/// <summary>Shows one thing that a player made, large and beside the room: it can be taken out as often as one likes, changed, given away and thrown away.</summary>
public sealed class ObjectOverlay : Component
{
    private const string PRODUCT_ANIM_TRIGGER_NAME = "OnDiyObjectSpawned";

    [Setup] private Label objectNameText = null!;
    [Setup] private SceneObject displayArea = null!;
    [Setup] private Button spawnButton = null!;
    [Setup] private Button editButton = null!;
    [Setup] private Button uploadButton = null!;
    [Setup] private Button deleteObjectButton = null!;
    [Setup] private SceneObject? noEntrySign; // over the way to the gallery, for what came from there
    [Setup] private SceneObject diyObjectCounter = null!;
    [Setup] private Label diyObjectCounterText = null!;

    private Trellum.UI.Overlay overlay = null!;
    private SceneObject? currentGO; // its likeness
    private DIYSpawnButton? currentButton;
    private HashSet<SceneObject> knownThings = []; // that were in the room before

    /// <summary>All of it that are in this place.</summary>
    private IEnumerable<SceneObject> Copies =>
        currentButton.Alive() is { } cell && DIYObjectLibrary.Instance?.GetClones(cell.DiyObjectType, cell.Name) is { } all ? all.Where(static clone => clone is { IsGone: false, IsActive: true }) : [];

    protected override void OnCreated()
    {
        overlay = Get<Trellum.UI.Overlay>()!;
        overlay.OnDismissedEvent += OnDismissed;
        spawnButton.OnClick += SpawnObject;
        editButton.OnClick += EditObject;
        uploadButton.OnClick += ShowUploadConfirmation;
        deleteObjectButton.OnClick += ShowDeleteConfirmation;
        DIYObject.onDiyObjectDeletedStaticEvent += OnDeleted;
        DIYObjectUploader.OnReturnUploadResponseEvent += OnUploaded;
    }

    protected override void OnDestroyed()
    {
        DIYObject.onDiyObjectDeletedStaticEvent -= OnDeleted;
        DIYObjectUploader.OnReturnUploadResponseEvent -= OnUploaded;
    }

    /// <param name="thing">Looks like what is shown. It isn't needed any more afterwards.</param>
    /// <param name="button">Its cell in the catalogue.</param>
    public void Initialize(SceneObject thing, DIYSpawnButton button)
    {
        currentGO.Alive()?.Destroy();
        currentGO = Likeness.Make(thing, displayArea, Frame.Of(displayArea).Size);
        currentButton = button;
        objectNameText.Text = button.DisplayName;
        UpdateUploadButton();
        knownThings = [.. Copies];
        ShowCount();
        Foreground.PlaceButtons.Add(this);
        overlay.Show();
    }

    /// <summary>One more of it falls into the room. Furniture is placed, and needs the whole view for that.</summary>
    private void SpawnObject()
    {
        if (currentButton.Alive() is not { } cell) return;
        if (DiyObjectTypeHelper.isFurniture(cell.DiyObjectType) || DiyObjectTypeHelper.isBackground(cell.DiyObjectType)) overlay.Dismiss();
        cell.OnButtonPressed(dragOnSpawn: false);
        ShowCount();
    }

    private void EditObject()
    {
        overlay.Dismiss();
        currentButton.Alive()?.EditObject();
    }

    private void ShowDeleteConfirmation() => currentButton.Alive()?.ShowDeleteConfirmation(onCancel: null);

    private void ShowUploadConfirmation() => currentButton.Alive()?.ShowUploadConfirmation(onCancel: null);

    /// <summary>What the gallery has as it is here can't be given again.</summary>
    private void UpdateUploadButton()
    {
        if (currentButton.Alive() is not { } cell) return;
        cell.UpdateUploadButton();
        uploadButton.Interactable = cell.uploadingState is ObjectUploadingState.insert or ObjectUploadingState.update;
        noEntrySign?.Active = cell.uploadingState == ObjectUploadingState.downloaded;
    }

    /// <summary>How many of it are in this place.</summary>
    private void ShowCount()
    {
        var count = Copies.Count();
        diyObjectCounter.Active = count > 0;
        diyObjectCounterText.Text = $"{count}";
    }

    private void OnUploaded(string response, bool shouldShowUploadingUI) => UpdateUploadButton();

    private void OnDeleted(DIYObject thing)
    {
        if (overlay.IsOverlayActive && thing.Name == currentButton?.Name) overlay.Dismiss();
    }

    /// <summary>All that came out hops for joy.</summary>
    private void OnDismissed()
    {
        Foreground.PlaceButtons.Remove(this);
        foreach (var thing in Copies.Except(knownThings)) thing.Get<Animator>()?.SetTrigger(PRODUCT_ANIM_TRIGGER_NAME);
    }
}
