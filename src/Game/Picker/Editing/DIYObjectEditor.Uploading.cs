/*
 * Drives the upload, delete and refusal controls of the item editor. Init passes the item's
 * gallery state to ShowUploadState, which either enables the upload button or goes through
 * DisableUpload, where a second button that leads to the reason is offered instead. An upload
 * response, subscribed to in OnCreated, ends in the same DisableUpload. The reason panel and the
 * preview take turns: while one is visible, the other is hidden.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.GalleryClient;

namespace Game.Picker.Editing;

// Uploading and deleting the item. Its cell in the catalogue asks the player and does both.
public sealed partial class DIYObjectEditor
{
    [Setup] private Button uploadButton = null!;
    [Setup] private Image? uploadButtonImage;
    [Setup] private Color uploadButtonDisabledColor = Color.Parse("#A0A0A0");
    [Setup] private Color UploadButtonActiveColor = Color.White;
    [Setup] private Button? cannotUploadDialogueButton;
    [Setup] private SceneObject? cannotUploadGameobject;
    [Setup] private Label? cannotUploadGameobjectText;
    [Setup] private string cannotUploadText = "";
    [Setup] private string cannotReuploadText = "";
    [Setup] private List<Image> cannotUploadSigns = []; // show the reason to players who can't read
    [Setup] private Picture? cannotUploadPicture;
    [Setup] private Picture? cannotReuploadPicture;
    [Setup] private List<Button> toggleButtons = [];

    /// <summary>Whether the editor shows why the item can't be uploaded.</summary>
    private bool IsReasonShown => cannotUploadGameobject is { Active: true };

    /// <summary>Asks whether to upload the item. Its changes are saved first, so that the gallery gets it as it is shown here.</summary>
    [Operation]
    public void ShowUploadConfirmation() => diySpawnButton.Alive()?.ShowUploadConfirmation(ResetInteractable, onConfirm: Save);

    /// <summary>
    /// Deletes nothing itself and, unlike uploading, passes no Save. Once the deletion event names
    /// this item and type, OnDeleted closes the editor. Without a living cell, nothing happens.
    /// </summary>
    [Operation]
    public void ShowDeleteConfirmation() => diySpawnButton.Alive()?.ShowDeleteConfirmation(ResetInteractable);

    /// <summary>Shows why the item can't be uploaded.</summary>
    [Operation]
    public void ShowCannotUploadDialogue() => SetCannotUploadVisible(isShown: true);

    /// <summary>
    /// Also reached through IDialog.Close while the reason is visible, so that closing first
    /// returns to the preview and only a second close leaves the editor.
    /// </summary>
    [Operation]
    public void DismissCannotUploadDialogue()
    {
        SetCannotUploadVisible(isShown: false);
        // Comes after the panel is hidden, because the preview's parent is inactive until then.
        ResetInteractable();
    }

    /// <summary>Makes the upload button look enabled while a tutorial points at it.</summary>
    public void ChangeUploadButtonToActiveColor() => PaintUploadButton(UploadButtonActiveColor, isFaint: false);

    /// <summary>
    /// Changes only the look and hides the reason button; whether the upload button reacts to taps
    /// stays as it was.
    /// </summary>
    public void ChangeUploadButtonToDisableColor() => PaintUploadButton(uploadButtonDisabledColor, isFaint: true);

    private void DisableUploadButtonOnUploadSuccessful(string response, bool shouldShowUploadingUI) =>
        DisableUpload(cannotReuploadText, cannotReuploadPicture, UploadButtonActiveColor);

    private void ShowUploadState(ObjectDataToUpload.ObjectUploadingState state)
    {
        uploadButton.Object.Active = OnlineGalleryStateManager.IsOnlineGalleryActive;
        // Precedes the early return, so that a reason button left from the previous item
        // disappears even when the gallery is off.
        cannotUploadDialogueButton?.Object.Active = false;
        if (!OnlineGalleryStateManager.IsOnlineGalleryActive) return;
        switch (state)
        {
            case ObjectDataToUpload.ObjectUploadingState.uploaded:
                DisableUpload(cannotReuploadText, cannotReuploadPicture, UploadButtonActiveColor);
                break;
            case ObjectDataToUpload.ObjectUploadingState.downloaded:
                DisableUpload(cannotUploadText, cannotUploadPicture, uploadButtonDisabledColor);
                break;
            default:
                // The editor is reused, and an earlier item may have left the button disabled.
                uploadButton.Interactable = true;
                PaintUploadButton(UploadButtonActiveColor, isFaint: false);
                break;
        }
    }

    private void DisableUpload(string reason, Picture? picture, Color color)
    {
        foreach (var image in cannotUploadSigns) image.Picture = picture;
        if (cannotUploadGameobjectText is not null && reason != "") cannotUploadGameobjectText.Text = reason;
        uploadButton.Interactable = false;
        PaintUploadButton(color, isFaint: true);
        // Must follow PaintUploadButton, which hides this button. It copies the upload button's
        // visibility, so no reason is offered while the gallery is off.
        cannotUploadDialogueButton?.Object.Active = uploadButton.Object.Active;
    }

    private void PaintUploadButton(Color color, bool isFaint)
    {
        // Faint replaces the alpha by 0.5: an uploaded item gets the active colour at half
        // opacity, a downloaded one the disabled colour at half opacity.
        uploadButtonImage?.Tint = isFaint ? color with { A = 0.5f } : color;
        cannotUploadDialogueButton?.Object.Active = false;
    }

    private void SetCannotUploadVisible(bool isShown)
    {
        cannotUploadGameobject?.Active = isShown;
        // Hides the preview with its parent. Exit has to undo this, since the next preview is
        // created under the same parent.
        editInstanceSpawnLocation.Active = !isShown;
        cannotUploadDialogueButton?.Interactable = !isShown;
        foreach (var button in toggleButtons) button.Interactable = !isShown;
    }
}
