using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Behaviours.Reactions;
using Game.Characters;
using Game.Post;
using Game.WorldModel.Made;
using static Game.Post.ObjectDataToUpload;

namespace Game.Picker;

/// <summary>
/// Shows one thing or person that a player made, large and beside the room. A thing can be taken out as often as one likes; all of them can be changed, given away and thrown away.
/// </summary>
public sealed partial class ObjectOverlay : Component
{
    private const string PRODUCT_ANIM_TRIGGER_NAME = "OnDiyObjectSpawned";

    [Setup] private Label objectNameText = null!;
    [Setup] private SceneObject displayArea = null!;
    [Setup] private Button spawnButton = null!;
    [Setup] private Button editButton = null!;
    [Setup] private Button uploadButton = null!;
    [Setup] private Button deleteObjectButton = null!;
    [Setup] private SceneObject? noEntrySign; // over the way to the gallery, for what came from there
    [Setup] private SceneObject? alreadyGivenSign; // the same for what the gallery has from here
    [Setup] private SceneObject diyObjectCounter = null!;
    [Setup] private Label diyObjectCounterText = null!;
    [Setup] private EnableDisable? smoke; // a puff, whenever something leaves the card or comes back to it

    private Trellum.UI.Overlay overlay = null!;
    private string currentObjectID = ""; // its whole name
    private SceneObject? currentGO; // its likeness
    private DIYSpawnButton? currentButton; // the cell of a thing
    private HashSet<SceneObject> knownThings = []; // that were in the room before

    /// <summary>All of it that are in this place.</summary>
    private IEnumerable<SceneObject> Copies =>
        currentButton.Alive() is { } cell && DIYObjectLibrary.Instance?.GetClones(cell.DiyObjectType, cell.Name) is { } all ? all.Where(static clone => clone is { IsGone: false, IsActive: true }) : [];

    private Vector2 Room => Frame.Of(displayArea).Size;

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
        WatchPeople();
    }

    protected override void OnDestroyed()
    {
        DIYObject.onDiyObjectDeletedStaticEvent -= OnDeleted;
        DIYObjectUploader.OnReturnUploadResponseEvent -= DisableUploadButton;
        StopWatchingPeople();
    }

    /// <param name="thing">Looks like what is shown. It isn't needed any more afterwards.</param>
    /// <param name="button">Its cell in the catalogue.</param>
    public void Initialize(SceneObject thing, DIYSpawnButton button)
    {
        (currentButton, currentCharacter) = (button, null);
        knownThings = [.. Copies];
        SetUpObjectOverlay(Likeness.Make(thing, displayArea, Room), button.Name, button.DisplayName);
    }

    private void SetUpObjectOverlay(SceneObject likeness, string objectID, string displayName)
    {
        smoke?.Disable();
        currentGO.Alive()?.Destroy();
        (currentGO, currentObjectID, objectNameText.Text) = (likeness, objectID, displayName);
        ShowWhatCanBeDone();
        UpdateUploadButton();
        ShowCount();
        Foreground.PlaceButtons.Add(this);
        Arrival.PanelsAtTheRight.Add(this);
        overlay.Show();
    }

    private void Spawn()
    {
        smoke?.Disable();
        smoke?.Enable();
        if (currentCharacter is null) SpawnObject();
        else SpawnCharacter();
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

    /// <summary>What the gallery has as it is here can't be given again.</summary>
    private void UpdateUploadButton()
    {
        var state = UploadedObjectLibrary.GetState(DIYObjectLibrary.GetNameWithoutDeviceId(currentObjectID), isScene: false);
        uploadButton.Interactable = state is null or nameof(ObjectUploadingState.update);
        noEntrySign?.Active = state == nameof(ObjectUploadingState.downloaded);
        alreadyGivenSign?.Active = state == nameof(ObjectUploadingState.uploaded);
    }

    /// <summary>How many of it are in this place.</summary>
    private void ShowCount()
    {
        var count = Copies.Count();
        diyObjectCounter.Active = count > 0;
        diyObjectCounterText.Text = $"{count}";
    }

    /// <summary>What has just been given can't be given again.</summary>
    private void DisableUploadButton(string response, bool shouldShowUploadingUI) => UpdateUploadButton();

    private void OnDeleted(DIYObject thing)
    {
        if (overlay.IsOverlayActive && thing.Name == currentObjectID) overlay.Dismiss();
    }

    /// <summary>All that came out hops for joy.</summary>
    private void OnDismissed()
    {
        Foreground.PlaceButtons.Remove(this);
        Arrival.PanelsAtTheRight.Remove(this);
        foreach (var thing in Copies.Except(knownThings)) thing.Get<Animator>()?.SetTrigger(PRODUCT_ANIM_TRIGGER_NAME);
    }
}
