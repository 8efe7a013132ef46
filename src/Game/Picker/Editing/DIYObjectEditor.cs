using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Screens;
using Game.Characters;
using Game.Diy.Editing;
using Game.Diy.Imaging;
using Game.GalleryClient;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Snapping;

namespace Game.Picker.Editing;

/// <summary>
/// The editor in which players turn, scale, rename and delete an own item. It only shows a preview; the copies in the place
/// are changed when the player has finished.
/// </summary>
public sealed partial class DIYObjectEditor : Component, IDialog
{
    private const string HAS_OPENED_BEFORE = "EditObjectOpened";

    [Setup] private TransformationPlugin transformationPlugin = null!;
    [Setup] private StaticObjectPlacer? staticObjectPlacer;
    [Setup] private Button resetButton = null!;
    [Setup] private Button deleteButton = null!;
    [Setup] private Button confirmButton = null!;
    [Setup] private Button closeButton = null!;
    [Setup] private Button infoButton = null!;
    [Setup] private SceneObject editInstanceSpawnLocation = null!;
    [Setup] private float uiScaleFactor = 1; // interface units per world unit
    [Setup] private List<SceneObject> elementsToHide = [];

    private readonly UndoManager<DIYObjectEditUndoActionData> undoManager = new();
    private readonly List<SceneObject> clonesList = [];
    private Trellum.UI.Overlay editorOverlay = null!;
    private SceneObject? targetGO;
    private DIYSpawnButton? diySpawnButton;
    private DiyObjectType targetType;
    private Vector3 originalScale;
    private Vector3 originalUIScale;
    private float longestSide; // of the item's picture, in world units
    private bool transformationPluginEnabled;

    /// <summary>Raised when the editor was closed, whether or not the player has changed anything.</summary>
    public static event Action? OnDIYObjectEditorDismissed;

    protected override void OnCreated()
    {
        editorOverlay = this.GetRequired<Trellum.UI.Overlay>();
        uploadButton.OnClick += ShowUploadConfirmation;
        deleteButton.OnClick += ShowDeleteConfirmation;
        confirmButton.OnClick += SaveAndClose;
        closeButton.OnClick += Exit;
        resetButton.OnClick += UndoLastAction;
        DIYObject.onDiyObjectDeletedStaticEvent += OnDeleted;
        DIYObjectUploader.OnReturnUploadResponseEvent += DisableUploadButtonOnUploadSuccessful;
    }

    protected override void OnDestroyed()
    {
        uploadButton.OnClick -= ShowUploadConfirmation;
        deleteButton.OnClick -= ShowDeleteConfirmation;
        confirmButton.OnClick -= SaveAndClose;
        closeButton.OnClick -= Exit;
        resetButton.OnClick -= UndoLastAction;
        DIYObject.onDiyObjectDeletedStaticEvent -= OnDeleted;
        DIYObjectUploader.OnReturnUploadResponseEvent -= DisableUploadButtonOnUploadSuccessful;
    }

    /// <summary>Opens the editor for an own item.</summary>
    /// <param name="name">The full name.</param>
    /// <param name="cell">The item's cell in the catalogue.</param>
    /// <param name="uploadState">The item's state in the gallery.</param>
    public void Init(DiyObjectType type, string name, DIYSpawnButton? cell, ObjectDataToUpload.ObjectUploadingState uploadState)
    {
        if (DiyCreatorList.Create(type, name) is not { } item)
        {
            Log.Warning($"DIYObjectEditor: {name} can't be edited, because its pictures can't be read");
            return;
        }
        staticObjectPlacer?.AlternatePlaceAndEnd();
        Foreground.Take(this, coversWorld: true);
        diySpawnButton = cell;
        targetType = type;
        clonesList.AddRange(DIYObjectLibrary.Instance?.GetClones(type, name)?.Where(clone => !clone.IsDestroyed && clone != item) ?? []);
        ShowUploadState(uploadState);
        CreatePreview(item, name);
        ShowName(DisplayName);
        transformationPlugin.OnObjectTransformedEvent += UpdateUndoAction;
        transformationPlugin.SetShouldDeselect(false);
        transformationPlugin.SelectGameObject(targetGO!);
        transformationPluginEnabled = true;
        editNameButton.OnClick += EditName;
        DisplayUnwantedUI(false);
        UpdateUndoAction(shouldRemoveFromUploadLibrary: false);
        editorOverlay.Show();
        ShowInfoOnce();
    }

    /// <summary>Applies the changes to all copies of the item, and closes the editor.</summary>
    [Operation]
    public void SaveAndClose()
    {
        Save();
        Exit();
    }

    /// <summary>Closes the editor and discards changes that weren't saved.</summary>
    [Operation]
    public void Exit()
    {
        if (!transformationPluginEnabled) return;
        transformationPluginEnabled = false;
        if (IsReasonShown) SetCannotUploadVisible(isShown: false); // otherwise, the next item would be hidden behind it
        transformationPlugin.OnObjectTransformedEvent -= UpdateUndoAction;
        transformationPlugin.SetShouldDeselect(true);
        transformationPlugin.Deselect();
        targetGO.Alive()?.Destroy();
        targetGO = null;
        clonesList.Clear();
        undoManager.Clear();
        editNameButton.OnClick -= EditName;
        DisplayUnwantedUI(true);
        Foreground.Leave(this);
        editorOverlay.Dismiss();
        OnDIYObjectEditorDismissed.Raise();
    }

    /// <summary>Selects the item again, after a question or another screen.</summary>
    [Operation]
    public void ResetInteractable()
    {
        if (targetGO.Alive() is { } edited) transformationPlugin.SelectGameObject(edited);
    }

    public void DisplayUnwantedUI(bool isShown)
    {
        foreach (var element in elementsToHide) element.Show(isShown);
    }

    void IDialog.Close()
    {
        if (IsReasonShown) DismissCannotUploadDialogue();
        else Exit();
    }

    /// <summary>Applies the changes to all copies of the item.</summary>
    private void Save()
    {
        if (targetGO.Alive() is not { } edited) return;
        var rotation = edited.LocalAngle;
        var factor = edited.LocalScale.X / originalUIScale.X;
        originalUIScale *= factor;
        originalScale *= factor;
        DIYEditorList.SaveEditedObjectData(targetType, edited.Name, rotation, originalScale);
        diySpawnButton.Alive()?.SetDiyImageRotation(rotation);
        foreach (var clone in clonesList)
            if (!clone.IsDestroyed) ApplyChanges(clone, rotation, factor);
        staticObjectPlacer?.SaveSceneTransforms(); // otherwise, undoing the next arrangement would undo these changes as well
    }

    /// <summary>
    /// Replaces the item by a preview, which can't fall, be eaten or be saved with the place. The preview itself has the rotation
    /// of the item's picture, because two fingers turn the whole preview.
    /// </summary>
    private void CreatePreview(SceneObject item, string name)
    {
        originalScale = item.LocalScale;
        var rotation = PhotoShape.GetPicturePart(item)?.LocalAngle ?? 0;
        PhotoShape.Rotate(item, 0);
        longestSide = PhotoShape.GetPicturePart(item)?.Get<Sprite>()?.Picture is { } photo
            ? Math.Max(photo.Width, photo.Height) / Picture.UnitsPerWorldUnit
            : 0;
        PhotoShape.GetShadowPart(item)?.Active = false;
        targetGO = ObjectPreview.Make(item, editInstanceSpawnLocation);
        item.Destroy();
        targetGO.Name = name;
        targetGO.LocalAngle = rotation;
        targetGO.LocalScale = originalUIScale = originalScale * (uiScaleFactor * GetPreviewScale());
        targetGO.Add<Interactable>().Pin();
    }

    /// <summary>Applies the changes to a copy in the place. It stays on its floor or shelf, and what is on it keeps its size.</summary>
    private static void ApplyChanges(SceneObject clone, float rotation, float factor) => ItemsOnFurniture.Change(clone, () =>
    {
        var itemBase = clone.Get<Base>();
        var bottomOffset = itemBase?.BottomEdgeOffset ?? 0;
        PhotoShape.Rotate(clone, rotation);
        clone.LocalScale *= factor;
        var snappable = clone.Get<Snappable>();
        snappable?.UpdateLocalScale(factor);
        itemBase?.Measure();
        if (snappable?.CurrentSnapPoint is HoldPoint) HoldPoint.Grip(snappable);
        if (itemBase is not null && snappable?.CurrentSnapPoint is null)
            clone.Position += new Vector3(0, itemBase.BottomEdgeOffset - bottomOffset, 0);
    });

    private void ShowInfoOnce()
    {
        if (Settings.GetFlag(HAS_OPENED_BEFORE)) return;
        infoButton.Click();
        Settings.SetFlag(HAS_OPENED_BEFORE, true);
    }

    private void OnDeleted(DIYObject item)
    {
        if (targetGO.Alive() is { } edited && item.Name == edited.Name && item.Type == targetType) Exit();
    }

    /// <summary>The state of the item after a change.</summary>
    public readonly record struct DIYObjectEditUndoActionData(Vector3 prevScale, float prevRotation);
}
