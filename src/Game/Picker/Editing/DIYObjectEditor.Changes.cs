using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Diy.Editing;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;

namespace Game.Picker.Editing;

// Turning, scaling and renaming the item, and undoing changes.
public sealed partial class DIYObjectEditor
{
    private const float MinSize = 60; // in the editor: smaller items are hard to find, and larger ones hide the buttons
    private const float MaxSize = 740;
    private const float MaxInitialSize = 560; // the limit for an item that was just opened, so that it can still be enlarged
    private const float MaxSizeInPlace = 8; // in world units
    private const float SizeTolerance = 0.1f; // the smallest visible difference

    [Setup] private Label nameText = null!;
    [Setup] private Button editNameButton = null!;
    [Setup] private EnterNamePanel enterNamePanel = null!;

    /// <summary>The item's name without the device id, as the gallery knows it.</summary>
    private string InGameID => DIYObjectLibrary.GetNameWithoutDeviceId(targetGO!.Name);

    private string DisplayName
    {
        get
        {
            DIYEditorList.GetSavedDisplayName(targetType, targetGO!.Name, out var name);
            return name;
        }
    }

    /// <summary>Finds changes that weren't reported, as can happen when the fingers are lifted one after the other.</summary>
    protected override void OnLateFrame()
    {
        if (targetGO.Alive() is not { } edited) return;
        LimitSize(edited);
        if (TransformationPlugin.InputCount == 0 && undoManager.GetPeekAction() != GetState(edited))
            UpdateUndoAction(shouldRemoveFromUploadLibrary: true);
    }

    /// <summary>Records the present state of the item, so that later changes can be undone.</summary>
    /// <param name="shouldRemoveFromUploadLibrary">Whether the item was changed, so that the gallery's copy is out of date.</param>
    public void UpdateUndoAction(bool shouldRemoveFromUploadLibrary)
    {
        if (targetGO.Alive() is not { } edited) return;
        LimitSize(edited);
        undoManager.AddActionToUndoStack(GetState(edited));
        resetButton.Interactable = undoManager.CanUndo;
        if (shouldRemoveFromUploadLibrary) UploadedObjectLibrary.RemoveFromLibrary(InGameID, isScene: false);
        UpdateNameInCatalogue(DisplayName);
        ResetInteractable();
    }

    [Operation]
    public void UndoLastAction()
    {
        if (!undoManager.CanUndo || targetGO.Alive() is not { } edited) return;
        undoManager.UndoAndReturnAction();
        var previous = undoManager.GetPeekAction();
        edited.LocalScale = previous.prevScale;
        edited.LocalAngle = previous.prevRotation;
        resetButton.Interactable = undoManager.CanUndo;
        ResetInteractable();
    }

    /// <summary>Scales the item, for players who don't use two fingers.</summary>
    [Operation]
    public void Resize(float factor)
    {
        if (targetGO.Alive() is not { } edited) return;
        edited.LocalScale *= new Vector3(new Vector2(factor), 1);
        UpdateUndoAction(shouldRemoveFromUploadLibrary: true);
    }

    /// <param name="degrees">The angle, anticlockwise.</param>
    [Operation]
    public void Turn(float degrees)
    {
        if (targetGO.Alive() is not { } edited) return;
        edited.LocalAngle += degrees;
        UpdateUndoAction(shouldRemoveFromUploadLibrary: true);
    }

    [Operation]
    public void EditName()
    {
        DisplayNameEditor.Ask(enterNamePanel, targetType, targetGO!.Name, InGameID, DisplayName, OnNameEntered);
        ResetInteractable();
    }

    private void OnNameEntered(string name)
    {
        ShowName(name);
        foreach (var clone in clonesList)
            if (clone.Alive()?.Get<DIYObject>() is { } item) item.DisplayName = name;
        UpdateNameInCatalogue(name);
        ResetInteractable();
    }

    private static DIYObjectEditUndoActionData GetState(SceneObject edited) => new(edited.LocalScale, edited.LocalAngle);

    /// <summary>Returns the factor that makes a small or large item fit into the editor.</summary>
    private float GetPreviewScale()
    {
        var size = longestSide * MathF.Abs(originalScale.X) * uiScaleFactor;
        return size > 0 ? Math.Clamp(size, MinSize, MaxInitialSize) / size : 1;
    }

    private void LimitSize(SceneObject edited)
    {
        var size = longestSide * MathF.Abs(edited.LocalScale.X);
        var originalSize = longestSide * MathF.Abs(originalUIScale.X);
        var largest = Math.Clamp(MaxSizeInPlace * originalUIScale.X / originalScale.X, originalSize, Math.Max(originalSize, MaxSize));
        var allowedSize = Math.Clamp(size, MinSize, largest);
        if (size > 0 && MathF.Abs(allowedSize - size) > SizeTolerance) edited.LocalScale *= new Vector3(new Vector2(allowedSize / size), 1);
    }

    private void ShowName(string name) => nameText.Text = name;

    private void UpdateNameInCatalogue(string name)
    {
        ObjectPicker.ObjectInstance?.UpdateDisplayNameForButton(targetType, targetGO!.Name, name);
        ObjectPicker.CharacterInstance?.UpdateDisplayNameForButton(targetType, targetGO!.Name, name);
    }
}
