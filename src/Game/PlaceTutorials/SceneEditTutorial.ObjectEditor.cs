using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.GalleryClient;
using Game.Picker.Editing;

namespace Game.PlaceTutorials;

// Explains the editor for the player's own items: two fingers scale and rotate an item, and a button uploads it if there is a gallery.
public sealed partial class SceneEditTutorial
{
    [Setup] private bool isForDiyObjectEditor;
    [Setup] private DIYObjectEditor? objectEditor;
    [Setup] private Button? uploadButton;
    [Setup] private Button? cannotUploadDialogueButton;
    [Setup] private SceneObject? fingersParent; // shows the gestures
    [Setup] private int disablePhoneObjectAfterDialogueCount; // the last line with the gestures
    [Setup] private int enableCircleAroundUploadButton; // the line about the gallery

    private (Color Tint, bool CannotUpload)? savedUploadButton;

    private int CountLines() =>
        isForDiyObjectEditor && !OnlineGalleryStateManager.IsOnlineGalleryActive
            ? Math.Min(enableCircleAroundUploadButton, introDialogues.Count)
            : introDialogues.Count;

    private bool ShowsFingers(int line) => fingersParent is not null && line <= disablePhoneObjectAfterDialogueCount;

    protected override void Listen(bool on)
    {
        base.Listen(on);
        DIYObjectEditor.OnDIYObjectEditorDismissed -= Cancel;
        if (on && isForDiyObjectEditor) DIYObjectEditor.OnDIYObjectEditorDismissed += Cancel;
    }

    private void ShowEditorHints(int line)
    {
        fingersParent.Show(ShowsFingers(line));
        if (line == enableCircleAroundUploadButton) HighlightUploadButton();
        else RestoreUploadButton();
    }

    private void CleanUpEditor()
    {
        if (!isForDiyObjectEditor) return;
        fingersParent.Show(false);
        RestoreUploadButton();
        objectEditor.Alive()?.ResetInteractable();
    }

    /// <summary>Shows the upload button as if it were enabled, even for an item that can't be uploaded.</summary>
    private void HighlightUploadButton()
    {
        if (uploadButton?.Object.Child("Icon")?.Get<Image>() is not { } icon) return;
        savedUploadButton = (icon.Tint, cannotUploadDialogueButton is { Object.Active: true });
        objectEditor.Alive()?.ChangeUploadButtonToActiveColor();
    }

    private void RestoreUploadButton()
    {
        if (savedUploadButton is not { } saved || uploadButton?.Object.Child("Icon")?.Get<Image>() is not { } icon) return;
        icon.Tint = saved.Tint;
        cannotUploadDialogueButton?.Object.Show(saved.CannotUpload);
        savedUploadButton = null;
    }
}
