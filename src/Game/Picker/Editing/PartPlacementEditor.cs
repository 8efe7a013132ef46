using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Editing;
using Game.Diy.People;
using Game.WorldModel.Formats;

namespace Game.Picker.Editing;

/// <summary>
/// Puts a frame around the selected part of a character made from photos. Records how the player moves, scales and turns parts, and can
/// undo it.
/// </summary>
/// <param name="rig">Shows the character in the editor.</param>
/// <param name="editCharacterScale">Applies the changes to the mirrored counterpart as well; null unless the character is new.</param>
/// <param name="area">The area that parts may not leave.</param>
/// <param name="frame">The frame around the selected part.</param>
internal sealed class PartPlacementEditor(
    CreateCharacterFromImages rig, EditCharacterScale? editCharacterScale, Image area, Image frame, Button undoButton)
{
    private const float Margin = 23; // of the frame around the part
    private const float MinPartSize = 40; // in the editor, because a part that can't be seen can't be touched either
    private const float SizeTolerance = 0.1f;

    private readonly UndoManager<CharacterEditorUndoData> undoManager = StartHistory();
    private TransformData? lastTransform; // of the selected part

    /// <summary>The label of the selected part, null for none.</summary>
    public string? SelectedPart { get; private set; }

    /// <summary>Selects a part, or none.</summary>
    public void Select(string? part)
    {
        SelectedPart = part;
        lastTransform = null;
        editCharacterScale.Alive()?.RemoveSelectable();
        frame.Object.Active = part is not null;
        undoButton.Interactable = undoManager.CanUndo;
    }

    /// <summary>Applies changes of a new character's part to its mirrored counterpart, until the selection changes.</summary>
    public void IncludeCounterpart(string part) => editCharacterScale?.SetSelectable(part);

    /// <summary>Fits the frame around the selected part, and records unreported changes. Has to be called in OnLateFrame.</summary>
    public void Update()
    {
        if (SelectedPart is null || rig.IsDestroyed) return;
        var part = rig.GetBodyPart(SelectedPart)!;
        DetectChange(part);
        var unit = frame.Object.Scale;
        KeepVisible(part, part.Get<Sprite>()!.Bounds.Size / unit);
        var bounds = part.Get<Sprite>()!.Bounds;
        if (bounds.IsEmpty) bounds = rig.FaceSprite.Bounds; // a face that has no photo yet
        Frame.Of(frame.Object).Size = bounds.Size / unit + new Vector2(2 * Margin);
        frame.Object.Position = new Vector3(bounds.Center, frame.Object.Position.Z);
    }

    /// <summary>Records a change of the selected part. If the part can't be reached any more, it returns to where it was.</summary>
    public void RecordChange()
    {
        if (SelectedPart is null || rig.GetBodyPart(SelectedPart) is not { } part) return;
        lastTransform = null;
        string[] moved = editCharacterScale.Alive()?.Follower is { } follower ? [SelectedPart, follower] : [SelectedPart];
        var before = Array.ConvertAll(moved, label => (label, rig.PhotoCharacter.GetPlacement(label)));
        if (!IsWithin(part.Get<Sprite>()!.Bounds, area.Bounds))
        {
            RestorePlacements(before);
            return;
        }
        undoManager.AddActionToUndoStack(new CharacterEditorUndoData(before));
        foreach (var label in moved) rig.PhotoCharacter.SetPlacement(label, TransformData.OnParent(rig.GetBodyPart(label)!));
        undoButton.Interactable = true;
        rig.PhotoCharacter.MarkUploadAsChanged();
    }

    /// <summary>Undoes the last change of any part.</summary>
    public void Undo()
    {
        if (!undoManager.CanUndo) return;
        RestorePlacements(undoManager.UndoAndReturnAction().modifiedTransforms);
        undoButton.Interactable = undoManager.CanUndo;
    }

    private static UndoManager<CharacterEditorUndoData> StartHistory()
    {
        var history = new UndoManager<CharacterEditorUndoData>();
        history.AddActionToUndoStack(default);
        return history;
    }

    /// <summary>Finds changes that weren't reported, as can happen when the fingers are lifted one after the other.</summary>
    private void DetectChange(SceneObject part)
    {
        var transform = TransformData.OnParent(part);
        if (lastTransform is null) lastTransform = transform;
        else if (transform != lastTransform && TransformationPlugin.InputCount == 0) RecordChange();
    }

    private static void KeepVisible(SceneObject part, Vector2 visibleSize)
    {
        var size = Math.Max(visibleSize.X, visibleSize.Y);
        if (size > 0 && size < MinPartSize - SizeTolerance) part.LocalScale *= new Vector3(new Vector2(MinPartSize / size), 1);
    }

    private void RestorePlacements((string Part, TransformData? Transform)[] transforms)
    {
        lastTransform = null;
        foreach (var (part, transform) in transforms) rig.PhotoCharacter.SetPlacement(part, transform);
        editCharacterScale.Alive()?.RecordTransform();
    }

    private static bool IsWithin(Bounds part, Bounds area) =>
        part.Min.X >= area.Min.X && part.Min.Y >= area.Min.Y && part.Max.X <= area.Max.X && part.Max.Y <= area.Max.Y;

    /// <summary>Where one part, or two mirrored ones, were before a change; null for a part that had never been moved.</summary>
    private readonly record struct CharacterEditorUndoData((string Part, TransformData? Transform)[] modifiedTransforms);
}
