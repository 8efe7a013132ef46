/*
 * Passes the questions about uploading and deleting on to diySpawnButton, with ResetInteractable
 * as the callback, and does nothing if that button is gone. The look of the upload button follows
 * from an uploading state: ShowUploadState decides whether it is shown and can be pressed, then
 * PaintUploadButton colours it.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Gallery;

namespace Game.Diy.Editing;

// Giving the thing to the gallery, and throwing it away. Its cell in the catalogue asks and does both.
public sealed partial class DIYObjectEditor
{
    [Setup] private Button uploadButton = null!;
    [Setup] private Image? uploadButtonImage;
    [Setup] private Color uploadButtonDisabledColor = Color.Parse("#A0A0A0");
    [Setup] private Color UploadButtonActiveColor = Color.White;

    [Operation]
    public void ShowUploadConfirmation() => diySpawnButton.Alive()?.ShowUploadConfirmation(ResetInteractable);

    [Operation]
    public void ShowDeleteConfirmation() => diySpawnButton.Alive()?.ShowDeleteConfirmation(ResetInteractable);

    /// <summary>A guide points at the button.</summary>
    public void ChangeUploadButtonToActiveColor() => PaintUploadButton(UploadButtonActiveColor, isFaint: false);

    private void DisableUploadButtonOnUploadSuccessful(string response, bool shouldShowUploadingUI) => ShowUploadState(ObjectDataToUpload.ObjectUploadingState.uploaded);

    /// <summary>
    /// Uploaded and downloaded things both block the button and make it faint, but only a
    /// downloaded one gets the disabled colour; an uploaded one keeps the active colour at half
    /// opacity.
    /// </summary>
    private void ShowUploadState(ObjectDataToUpload.ObjectUploadingState state)
    {
        uploadButton.Object.Active = OnlineGalleryStateManager.IsOnlineGalleryActive;
        uploadButton.Interactable = state is not (ObjectDataToUpload.ObjectUploadingState.uploaded or ObjectDataToUpload.ObjectUploadingState.downloaded);
        PaintUploadButton(state == ObjectDataToUpload.ObjectUploadingState.downloaded ? uploadButtonDisabledColor : UploadButtonActiveColor, isFaint: !uploadButton.Interactable);
    }

    private void PaintUploadButton(Color color, bool isFaint) => uploadButtonImage?.Tint = isFaint ? color with { A = 0.5f } : color;
}
