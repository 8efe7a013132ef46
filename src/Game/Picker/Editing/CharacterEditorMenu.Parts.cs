using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Editing;
using Game.Diy.People;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.Picker.Editing;

// Parts are selected by a tap on them or by a button. Moving, scaling and turning them can be undone.
public sealed partial class CharacterEditorMenu
{
    private const float Margin = 23; // of the frame around the selected part
    private const float MinPartSize = 40; // in the editor, because a part that can't be seen can't be touched either
    private const float SizeTolerance = 0.1f;

    [Setup] private Button resetButton = null!;
    [Setup] private Button TakePhotoButton = null!;
    [Setup] private Button secondConfirmButton = null!; // deselects the part
    [Setup] private Label selectionText = null!;
    [Setup] private List<PartButton> partButtons = [];
    [Setup] private List<DisplayNameData> displayNamesList = [];
    [Setup] private CharacterBodyPartSwitcher bodyPartSwitcher = null!;
    [Setup] private Image selectedFrame = null!;
    [Setup] private Image characterParentBoundaryUIRect = null!; // the area that parts may not leave
    [Setup] private Picture card = null!;
    [Setup] private Picture chosenCard = null!;

    private readonly UndoManager<CharacterEditorUndoData> undoManager = new();
    private string? selectedPart;
    private TransformData? lastTransform; // of the selected part

    protected override void OnLateFrame()
    {
        if (selectedPart is null || createCharacter.Alive() is not { } rig) return;
        var part = rig.GetBodyPart(selectedPart)!;
        DetectChange(part);
        var unit = selectedFrame.Object.Scale;
        KeepVisible(part, part.Get<Sprite>()!.Bounds.Size / unit);
        var bounds = part.Get<Sprite>()!.Bounds;
        if (bounds.IsEmpty) bounds = rig.FaceSprite.Bounds; // a face that has no photo yet
        Frame.Of(selectedFrame.Object).Size = bounds.Size / unit + new Vector2(2 * Margin);
        selectedFrame.Object.Position = new Vector3(bounds.Center, selectedFrame.Object.Position.Z);
    }

    /// <summary>Undoes the last move of a part. Photos aren't undone.</summary>
    [Operation]
    public void ResetTransforms()
    {
        if (!undoManager.CanUndo || createCharacter is null) return;
        RestorePlacements(undoManager.UndoAndReturnAction().modifiedTransforms);
        resetButton.Interactable = undoManager.CanUndo;
    }

    /// <summary>Selects a part, or deselects it if it is selected.</summary>
    private void SelectPart(string part)
    {
        if (part == selectedPart) DeselectPart();
        else createCharacter.Alive()?.SelectObject(part);
    }

    private void DeselectPart() => transformationPlugin.ForceDeselect();

    private void OnObjectSelected(SceneObject part)
    {
        if (createCharacter.Alive() is not { } rig || part.Get<CharacterLabel>() is not { } label) return;
        selectedPart = lastSelectedBodyPartLabel = $"{label.BodyLabel}";
        lastTransform = null;
        editCharacterScale?.RemoveSelectable();
        if (IsExpression(selectedPart)) rig.SetupCharacterForAnimationEditing(selectedPart);
        else rig.SetUpCharacterForEditing();
        selectionText.Text = $"{GetDisplayName(selectedPart)} selected";
        bodyPartSwitcher.Activate(selectedPart);
        characterAnimator.Alive()?.Enabled = false; // the character has to hold still
        HideMenus();
        ShowSelection();
    }

    /// <summary>Finds changes that weren't reported, as can happen when the fingers are lifted one after the other.</summary>
    private void DetectChange(SceneObject part)
    {
        var transform = TransformData.OnParent(part);
        if (lastTransform is null) lastTransform = transform;
        else if (transform != lastTransform && TransformationPlugin.InputCount == 0)
            OnObjectTransformed(shouldRemoveFromUploadLibrary: true);
    }

    private static void KeepVisible(SceneObject part, Vector2 visibleSize)
    {
        var size = Math.Max(visibleSize.X, visibleSize.Y);
        if (size > 0 && size < MinPartSize - SizeTolerance) part.LocalScale *= new Vector3(new Vector2(MinPartSize / size), 1);
    }

    private void OnObjectDeselected()
    {
        selectedPart = null;
        editCharacterScale.Alive()?.RemoveSelectable();
        selectionText.Text = "";
        bodyPartSwitcher.Deactivate();
        ShowSelection();
    }

    private void ShowSelection()
    {
        var isAnySelected = selectedPart is not null;
        foreach (var entry in partButtons) entry.button.Get<Image>()!.Picture = entry.part == selectedPart ? chosenCard : card;
        selectedFrame.Object.Active = TakePhotoButton.Object.Active = secondConfirmButton.Object.Active = isAnySelected;
        confirmButton.Object.Active = !isAnySelected;
        animationEditMenuCaptureImageButton.Object.Active = isAnySelected;
        resetButton.Interactable = undoManager.CanUndo;
    }

    /// <summary>Called when the fingers have left a part. If it can't be reached any more, the part returns to where it was.</summary>
    private void OnObjectTransformed(bool shouldRemoveFromUploadLibrary)
    {
        if (selectedPart is null || createCharacter?.GetBodyPart(selectedPart) is not { } part) return;
        lastTransform = null;
        string[] moved = editCharacterScale.Alive()?.Follower is { } follower ? [selectedPart, follower] : [selectedPart];
        var before = Array.ConvertAll(moved, label => (label, PhotoCharacter.GetPlacement(label)));
        if (!IsWithin(part.Get<Sprite>()!.Bounds, characterParentBoundaryUIRect.Bounds))
        {
            RestorePlacements(before);
            return;
        }
        undoManager.AddActionToUndoStack(new CharacterEditorUndoData(before));
        foreach (var label in moved) PhotoCharacter.SetPlacement(label, TransformData.OnParent(createCharacter.GetBodyPart(label)!));
        resetButton.Interactable = true;
        if (shouldRemoveFromUploadLibrary) MarkAsChanged();
    }

    /// <summary>Marks the gallery's copy of the character as out of date, if there is one.</summary>
    private void MarkAsChanged() =>
        UploadedObjectLibrary.RemoveFromLibrary(DIYObjectLibrary.GetNameWithoutDeviceId(PhotoCharacter.Id), isScene: false);

    private string GetDisplayName(string part) => displayNamesList.FindLast(entry => entry.inGameName == part)?.actualDisplayName ?? part;

    private void RestorePlacements((string Part, TransformData? Transform)[] transforms)
    {
        lastTransform = null;
        foreach (var (part, transform) in transforms) PhotoCharacter.SetPlacement(part, transform);
        editCharacterScale.Alive()?.RecordTransform();
    }

    private static bool IsWithin(Bounds part, Bounds area) =>
        part.Min.X >= area.Min.X && part.Min.Y >= area.Min.Y && part.Max.X <= area.Max.X && part.Max.Y <= area.Max.Y;

    /// <summary>Where one part, or two mirrored ones, were before a change; null for a part that had never been moved.</summary>
    private readonly record struct CharacterEditorUndoData((string Part, TransformData? Transform)[] modifiedTransforms);

    /// <summary>A part and the button that selects it.</summary>
    public sealed class PartButton
    {
        [Setup] public string part { get; private set; } = "";
        [Setup] public Button button { get; private set; } = null!;
    }

    /// <summary>The display name of a part.</summary>
    public sealed class DisplayNameData
    {
        [Setup] public string inGameName { get; private set; } = "";
        [Setup] public string actualDisplayName { get; private set; } = "";
    }
}
