using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Cameras;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Touch;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.Places;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

/// <summary>
/// Lets the player arrange an own scene: one finger moves the selected piece, two fingers scale and turn it, and buttons copy or delete it.
/// Meanwhile, nothing else in the scene reacts to taps.
/// </summary>
public sealed class StaticObjectPlacer : Component, IDialog
{
    private const string OBJECT_SPAWN_ANIM_TRIGGER = "OnDiyObjectSpawned";

    [Setup] private Button placeButton = null!;
    [Setup] private Button duplicateButton = null!;
    [Setup] private Button? discardButton;
    [Setup] private Button deleteButton = null!;
    [Setup] private Button? resetButton;
    [Setup] private SceneObject? infoButton;
    [Setup] private List<SceneObject> objectsToDisable = [];
    [Setup] private List<Tappable> tappablesToDisable = [];
    [Setup] private bool saveOnConfirm;
    [Setup] private bool applyScaleAndRotationOnDuplicate = true;
    [Setup] private float stickersBack = 10;
    [Setup] private float stickersFront = 5;
    [Setup] private float selectedFurnitureZ = -4.5f;
    [Setup] private PlacingFrame? frame;
    [Setup] private ConfirmOverlay? discardConfirmOverlay;
    [Setup] private BGPicker? bgPicker;
    [Setup] private DiySceneEditor diySceneEditor = null!;
    [Setup] private List<ScreenScroller> screenScrollers = [];
    [Setup] private ICatalogueOpener? objectPicker;

    private readonly SceneArrangement arrangement = new();
    // Turned off while the panel is open. Some may be parts of toys whose furniture has been deleted since then.
    private readonly HashSet<Tappable> disabledTappables = [];
    private readonly HashSet<Generator> disabledGenerators = [];
    private StickerOrder stickers = null!;
    private Trellum.UI.Overlay panel = null!;
    private bool hasChanges;

    /// <summary>The piece that is being placed.</summary>
    public DIYObject? CurrentObject { get; private set; }

    protected override void OnCreated()
    {
        panel = this.GetRequired<Trellum.UI.Overlay>();
        placeButton.OnClick += Confirm;
        duplicateButton.OnClick += Duplicate;
        deleteButton.OnClick += Delete;
        discardButton?.OnClick += Discard;
        resetButton?.OnClick += ResetScene;
        infoButton?.Active = true;
        stickers = new StickerOrder(stickersBack, stickersFront);
        DIYObject.OnDiyObjectEnabledEvent += Register;
        DIYObject.OnDiyObjectDisabledEvent += Unregister;
        DIYObject.OnDiyObjectDestroyedEvent += Forget;
        GameLogic.onLoadedEvent += OnSceneLoaded;
        SceneLoadDelegate.OnSceneLoadEvent += AlternatePlaceAndEnd; // the picture for the album is taken without the glow
    }

    protected override void OnDestroyed()
    {
        DIYObject.OnDiyObjectEnabledEvent -= Register;
        DIYObject.OnDiyObjectDisabledEvent -= Unregister;
        DIYObject.OnDiyObjectDestroyedEvent -= Forget;
        GameLogic.onLoadedEvent -= OnSceneLoaded;
        SceneLoadDelegate.OnSceneLoadEvent -= AlternatePlaceAndEnd;
    }

    /// <summary>Selects a piece to be placed.</summary>
    /// <param name="isNew">Whether it was just taken from the catalogue or copied.</param>
    public void ShowIntermediateSceneFor(
        SceneObject sceneObject, bool isNew, bool showDuplicateButton = true, bool showDeleteButton = true, bool showResetButton = true)
    {
        if (sceneObject.Get<DIYObject>() is not { } piece) return;
        if (CurrentObject.Alive() is not null) AlternatePlaceAndEnd();
        Show();
        CurrentObject = piece;
        if (isNew) PrepareNewPiece(sceneObject);
        piece.SelectForEditing();
        if (piece is DIYStaticObject staticObject) StartEditing(staticObject);
        else sceneObject.Get<Shadow2D>()?.TurnOffShadow(); // it is dragged as in normal play
        frame?.Surround(sceneObject, canBeTurned: sceneObject.Get<PinchScale>() is { Enabled: true });
        duplicateButton.Object.Active = showDuplicateButton;
        deleteButton.Object.Active = showDeleteButton;
        resetButton?.Object.Active = showResetButton;
        if (!hasChanges) DIYSceneCoordinator.MarkAsChanged(); // the player may leave without pressing the place button
        hasChanges = true;
    }

    /// <summary>Opens the panel. Nothing in the scene reacts to taps until it is closed.</summary>
    [Operation]
    public void Show()
    {
        SetInteractionsEnabled(on: false);
        panel.Show();
        resetButton?.Object.Active = false;
    }

    [Operation]
    public void Dismiss()
    {
        End();
        panel.Dismiss();
        SetInteractionsEnabled(on: true);
        resetButton?.Object.Active = false;
        hasChanges = false;
    }

    /// <summary>Leaves the piece at its present position.</summary>
    [Operation]
    public void Place()
    {
        if (CurrentObject.Alive() is not { } piece) return;
        (piece as DIYStaticObject)?.MoveIntoScene(); // it may have been scaled
        if (piece.Type == DiyObjectType.StaticBG) stickers.UpdateDepths();
        else if (piece is DIYStaticObject) piece.Get<Base>()?.UpdateZIndex();
        hasChanges = true;
    }

    [Operation]
    public void PlaceAndEnd()
    {
        bgPicker?.SaveCurrent();
        AlternatePlaceAndEnd();
    }

    [Operation]
    public void AlternatePlaceAndEnd()
    {
        Place();
        End();
    }

    /// <summary>Keeps all changes and returns to normal play.</summary>
    [Operation]
    public void Confirm()
    {
        PlaceAndEnd();
        if (saveOnConfirm) SaveSceneTransforms();
        DIYSceneCoordinator.MarkAsChanged();
        Dismiss();
    }

    [Operation]
    public void ConfirmEditing() => Dismiss();

    /// <summary>Makes the present arrangement the one that <see cref="ResetScene"/> returns to.</summary>
    [Operation]
    public void SaveSceneTransforms() => arrangement.RememberAll();

    [Operation]
    public void ResetSceneTransforms() => arrangement.RestoreTransforms();

    /// <summary>Undoes all changes: pieces that were moved or deleted return, and new ones are removed.</summary>
    [Operation]
    public void ResetScene()
    {
        if (CurrentObject is { } piece && arrangement.HasAdded(piece.Object)) End();
        arrangement.Restore();
        stickers.SortByDepth();
        hasChanges = false;
    }

    /// <summary>Keeps all changes and opens the catalogue for another piece. To undo the changes, call <see cref="ResetScene"/>.</summary>
    [Operation]
    public void Discard()
    {
        Confirm();
        objectPicker.Alive()?.OpenObjectPicker();
    }

    [Operation]
    public void ShowDiscardConfirmOverlay()
    {
        var isWorthAsking = hasChanges || bgPicker is { HasEditedBG: true };
        End();
        if (discardConfirmOverlay is not null && isWorthAsking) discardConfirmOverlay.Show(Discard);
        else Discard();
    }

    /// <summary>Copies the piece. The copy appears near the middle of the view.</summary>
    [Operation]
    public void Duplicate()
    {
        if (CurrentObject.Alive() is not { } piece || CopyOf(piece) is not { } copy) return;
        copy.Position = new Vector3(Camera.Main!.Object.Position.Flat(), 0);
        if (applyScaleAndRotationOnDuplicate)
        {
            ItemsOnFurniture.Change(copy, () =>
            {
                copy.LocalScale = piece.Object.LocalScale;
                copy.Angle = piece.Object.Angle;
            });
        }
        copy.Active = true;
        FreePlaceFinder.PlaceInView(copy, copy.Position);
        AlternatePlaceAndEnd();
        ShowIntermediateSceneFor(copy, isNew: true);
    }

    /// <summary>Deletes the piece. Items that it holds fall out and stay in the scene.</summary>
    [Operation]
    public void Delete()
    {
        if (CurrentObject.Alive() is not { } piece) return;
        var sceneObject = piece.Object;
        HeldItems.DropAll(sceneObject);
        piece.Get<Draggable>()?.DetachAndDisable(); // or a bed or basket would still hold and save it
        End();
        sceneObject.Active = false;
        arrangement.MarkAsDeleted(sceneObject);
        hasChanges = true;
    }

    /// <summary>Places and deselects the piece, before the player looks for another one.</summary>
    [Operation]
    public void DeselectObject()
    {
        AlternatePlaceAndEnd();
        diySceneEditor.DeselectObject();
    }

    /// <summary>Shows or hides the place button, which isn't needed while walls are being chosen.</summary>
    public void TogglePlaceButtonThroughBGPicker(bool on) => placeButton.Object.Active = on;

    void IDialog.Close() => Confirm();

    private void Register(DIYObject diyObject)
    {
        if (diyObject is not DIYStaticObject piece) return;
        arrangement.Remember(piece.Object);
        if (piece.Type == DiyObjectType.StaticBG) stickers.Add(piece);
    }

    private void Unregister(DIYObject diyObject)
    {
        if (diyObject is DIYStaticObject piece) stickers.Remove(piece);
    }

    private void Forget(DIYObject diyObject) => arrangement.Forget(diyObject.Object);

    private void OnSceneLoaded()
    {
        GameLogic.onLoadedEvent -= OnSceneLoaded;
        // Only now are the items on the furniture loaded, so that they move with it.
        foreach (var piece in arrangement.Pieces.ToArray()) piece.Get<DIYStaticObject>()?.MoveIntoScene();
        stickers.SortByDepth(); // the depth of saved stickers is set after they were registered
        stickers.UpdateDepths();
        SaveSceneTransforms();
    }

    private void End()
    {
        Foreground.Leave(this);
        foreach (var scroller in screenScrollers) scroller.DisableScroller();
        frame?.Surround(null, canBeTurned: false);
        deleteButton.Object.Active = false;
        duplicateButton.Object.Active = false;
        if (CurrentObject.Alive() is { } piece)
        {
            piece.DisableTouchGestures();
            if (piece.Get<DiySnapPointReverseScale>() is { } scaleKeeper) scaleKeeper.Enabled = false;
            piece.OnDoneEditing();
        }
        CurrentObject = null;
    }

    private void PrepareNewPiece(SceneObject sceneObject)
    {
        arrangement.MarkAsAdded(sceneObject);
        sceneObject.Active = true;
        sceneObject.Get<DIYStaticObject>()?.StandOnFloor();
        sceneObject.Get<Animator>()?.SetTrigger(OBJECT_SPAWN_ANIM_TRIGGER);
        foreach (var door in sceneObject.AllBelow<Door>()) door.Initialize();
    }

    /// <summary>Lets the player move, scale and turn the piece, and nothing else.</summary>
    private void StartEditing(DIYStaticObject piece)
    {
        Foreground.Take(this);
        Foreground.PlaceButtons.Remove(this); // keeps the exit visible
        UpdateTouchGestures(piece);
        if (piece.Type == DiyObjectType.StaticBG) stickers.BringToFront(piece);
        else piece.ZPosition = selectedFurnitureZ;
        piece.Get<TouchSelectable>()!.Select();
        var mover = piece.Get<DragTranslate>()!;
        foreach (var scroller in screenScrollers)
            scroller.EnableScroller(() => mover.IsMoving ? new Vector3(mover.Finger, 0) : Camera.Main!.Object.Position);
    }

    private static void UpdateTouchGestures(DIYStaticObject piece)
    {
        var sceneObject = piece.Object;
        sceneObject.GetOrAddComponent<TouchSelectable>();
        sceneObject.GetOrAddComponent<DragTranslate>();
        sceneObject.GetOrAddComponent<PinchScale>();
        sceneObject.GetOrAddComponent<TwistRotate>();
        sceneObject.GetOrAddComponent<DiySnapPointReverseScale>().Enabled = true;
        piece.EnableTouchGestures();
        // Stickers from packs can't be scaled or turned.
        if (piece.Type == DiyObjectType.StaticBG
            && DIYObjectLibrary.Instance?.DownloadedPremadeObjects.Contains(piece.Get<Base>()?.GetName() ?? "") == true)
        {
            sceneObject.Get<PinchScale>()!.Enabled = false;
            sceneObject.Get<TwistRotate>()!.Enabled = false;
        }
    }

    private static SceneObject? CopyOf(DIYObject piece) =>
        DiyCreatorList.Create(piece.Type, piece.Name)
        ?? (piece.Get<Base>()?.GetName() is { } name && Assets.Exists<SceneObject>(name) ? Assets.Get<SceneObject>(name).Copy() : null);

    /// <summary>Enables or disables everything that reacts to taps, also behind doors, which may have been closed meanwhile.</summary>
    private void SetInteractionsEnabled(bool on)
    {
        foreach (var sceneObject in objectsToDisable) sceneObject.Active = on;
        disabledTappables.UnionWith(AllOnPieces<Tappable>().Concat(tappablesToDisable));
        disabledGenerators.UnionWith(AllOnPieces<Generator>());
        foreach (var tappable in disabledTappables)
        {
            if (tappable.IsDestroyed) continue;
            if (on) tappable.Enable();
            else tappable.Disable();
        }
        foreach (var generator in disabledGenerators)
        {
            if (on) generator.Enable();
            else generator.Disable();
        }
        if (!on) return;
        disabledTappables.Clear();
        disabledGenerators.Clear();
    }

    private IEnumerable<T> AllOnPieces<T>() where T : class =>
        arrangement.Pieces.Where(static piece => piece.IsActive).SelectMany(static piece => piece.AllBelow<T>(inactiveToo: true));
}
