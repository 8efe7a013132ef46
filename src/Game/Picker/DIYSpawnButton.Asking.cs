using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Post;
using Game.WorldModel.Made;
using static Game.Post.ObjectDataToUpload;

namespace Game.Picker;

// What can be done with an own thing besides playing: change it, give it away, throw it away. The place's button answers with its screens.
public sealed partial class DIYSpawnButton
{
    [Setup] private Button? editButton;
    [Setup] private APIUIMessageData? messageData;

    private Picture? displayImage;

    /// <summary>Throws it away once the player has confirmed that: what to do then, what to ask, its picture, a title, and what to do if not.</summary>
    public static event Action<Action, string, Picture?, string, Action?>? OnDeleteButtonPressedEvent;

    /// <summary>Gives it once the player has confirmed that: what to do then, what to ask, its picture, a title, and what to do if not.</summary>
    public static event Action<Action, string, Picture?, string, Action?>? OnUploadButtonPressedEvent;

    /// <summary>The player wants to change it.</summary>
    public static event Action<DiyObjectType, string, DIYSpawnButton, ObjectUploadingState>? OnEditObjectPressedEvent;

    /// <summary>It is on its way to the gallery.</summary>
    public static event Action<UploadRequest>? OnUploadingEvent;

    /// <summary>What the gallery has of it.</summary>
    public ObjectUploadingState uploadingState { get; private set; } = ObjectUploadingState.insert;

    /// <summary>The gallery's id, if it was given before.</summary>
    public string? onlineId { get; private set; }

    private string confirmationOverlayType => DiyObjectType == DiyObjectType.StaticBG ? "Sticker" : $"{DiyObjectType}";

    /// <summary>Asks the gallery's records anew.</summary>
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

    /// <param name="onCancel">The player keeps it.</param>
    public void ShowDeleteConfirmation(Action? onCancel) =>
        OnDeleteButtonPressedEvent.Raise(tell => tell(DeleteObject, messageData?.AskToDelete(DisplayName) ?? "", displayImage, $"Delete {confirmationOverlayType}", onCancel));

    /// <param name="onCancel">The player doesn't give it.</param>
    public void ShowUploadConfirmation(Action? onCancel)
    {
        UpdateUploadButton();
        var question = messageData?.AskToGive(DisplayName, isKnown: uploadingState == ObjectUploadingState.update) ?? "";
        OnUploadButtonPressedEvent.Raise(tell => tell(UploadObject, question, displayImage, $"Upload {confirmationOverlayType}", onCancel));
    }

    /// <summary>Opens the mat on which it is changed.</summary>
    public void EditObject()
    {
        UpdateUploadButton();
        OnEditObjectPressedEvent.Raise(tell => tell(DiyObjectType, Name, this, uploadingState));
    }

    /// <summary>It goes for good, from all places. Who listens to that takes the cell away.</summary>
    private void DeleteObject()
    {
        UploadedObjectLibrary.DeleteFromLibrary(uploadedName, isScene: false);
        if (DiyCreatorList.Create(DiyObjectType, Name)?.Get<DIYObject>() is { } its) its.Delete();
        else DIYObjectLibrary.Instance?.Delete(DiyObjectType, Name);
    }

    private void UploadObject()
    {
        var (operation, knownAs) = uploadingState == ObjectUploadingState.update ? (nameof(ObjectUploadingState.update), onlineId) : (nameof(ObjectUploadingState.insert), null);
        var files = DIYObjectLibrary.Instance?.GetObjectFiles(DiyObjectType, Name) ?? [];
        OnUploadingEvent.Raise(new UploadRequest(files, Name, DiyObjectType, operation, knownAs, displayImage));
    }

    /// <summary>A thing for the gallery: its pictures and whole name, what is to be done, and the gallery's id if it has it already.</summary>
    public sealed record UploadRequest(IReadOnlyList<string> Files, string Id, DiyObjectType DiyType, string OperationType, string? UploadedId, Picture? DisplayTexture);
}
