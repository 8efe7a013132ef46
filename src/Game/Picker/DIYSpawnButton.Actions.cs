using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;
using static Game.GalleryClient.ObjectDataToUpload;

namespace Game.Picker;

// Editing, uploading and deleting an own item. ObjectPickerDelegate handles the events, as it knows the overlays of the open place.
public sealed partial class DIYSpawnButton
{
    [Setup] private Button? editButton;
    [Setup] private APIUIMessageData? messageData;

    private Picture? displayImage;

    /// <summary>
    /// Raised to ask whether to delete the item. Arguments: what to do if the player agrees, the question, the picture, the title,
    /// and what to do otherwise.
    /// </summary>
    public static event Action<Action, string, Picture?, string, Action?>? OnDeleteButtonPressedEvent;

    /// <summary>Raised to ask whether to upload the item. Arguments as for <see cref="OnDeleteButtonPressedEvent"/>.</summary>
    public static event Action<Action, string, Picture?, string, Action?>? OnUploadButtonPressedEvent;

    /// <summary>Raised when the player wants to edit the item.</summary>
    public static event Action<DiyObjectType, string, DIYSpawnButton, ObjectUploadingState>? OnEditObjectPressedEvent;

    /// <summary>Raised to start the upload.</summary>
    public static event Action<UploadRequest>? OnUploadingEvent;

    /// <summary>Whether the gallery has the item, and whether in its present state.</summary>
    public ObjectUploadingState uploadingState { get; private set; } = ObjectUploadingState.insert;

    /// <summary>The gallery's id, if the item has changed since it was uploaded.</summary>
    public string? onlineId { get; private set; }

    private string confirmationOverlayType => DiyObjectType == DiyObjectType.StaticBG ? "Sticker" : $"{DiyObjectType}";

    /// <summary>Updates <see cref="uploadingState"/> and <see cref="onlineId"/>.</summary>
    public void UpdateUploadButton()
    {
        uploadingState = UploadedObjectLibrary.GetState(uploadedName, isScene: false) switch
        {
            null => ObjectUploadingState.insert,
            nameof(ObjectUploadingState.update) => ObjectUploadingState.update,
            nameof(ObjectUploadingState.downloaded) => ObjectUploadingState.downloaded,
            _ => ObjectUploadingState.uploaded,
        };
        if (uploadingState == ObjectUploadingState.update) onlineId = UploadedObjectLibrary.GetOnlineObjectID(uploadedName, isScene: false);
    }

    /// <param name="onCancel">Called if the player keeps the item.</param>
    public void ShowDeleteConfirmation(Action? onCancel) =>
        OnDeleteButtonPressedEvent.Raise(handler => handler(
            DeleteObject, messageData?.GetDeleteQuestion(DisplayName) ?? "", displayImage, $"Delete {confirmationOverlayType}", onCancel));

    /// <param name="onCancel">Called if the player doesn't upload the item.</param>
    /// <param name="onConfirm">Called before the item is uploaded.</param>
    public void ShowUploadConfirmation(Action? onCancel, Action? onConfirm = null)
    {
        UpdateUploadButton();
        var question = messageData?.GetUploadQuestion(DisplayName, isKnown: uploadingState == ObjectUploadingState.update) ?? "";
        OnUploadButtonPressedEvent.Raise(
            handler => handler(onConfirm + UploadObject, question, displayImage, $"Upload {confirmationOverlayType}", onCancel));
    }

    /// <summary>Opens the item's editor.</summary>
    public void EditObject()
    {
        UpdateUploadButton();
        OnEditObjectPressedEvent.Raise(handler => handler(DiyObjectType, Name, this, uploadingState));
    }

    /// <summary>Deletes the item in all places. The catalogue then removes this cell.</summary>
    private void DeleteObject()
    {
        UploadedObjectLibrary.DeleteFromLibrary(uploadedName, isScene: false);
        if (DiyCreatorList.Create(DiyObjectType, Name)?.Get<DIYObject>() is { } item) item.Delete();
        else DIYObjectLibrary.Instance?.Delete(DiyObjectType, Name);
    }

    private void UploadObject()
    {
        var isUpdate = uploadingState == ObjectUploadingState.update;
        var operation = isUpdate ? nameof(ObjectUploadingState.update) : nameof(ObjectUploadingState.insert);
        var files = DIYObjectLibrary.Instance?.GetObjectFiles(DiyObjectType, Name) ?? [];
        OnUploadingEvent.Raise(new UploadRequest(files, Name, DiyObjectType, operation, isUpdate ? onlineId : null, displayImage));
    }

    /// <summary>An item to be uploaded. The id is its full name; the uploaded id is the gallery's, if it has the item already.</summary>
    public sealed record UploadRequest(
        IReadOnlyList<string> Files, string Id, DiyObjectType DiyType, string OperationType, string? UploadedId, Picture? DisplayTexture);
}
