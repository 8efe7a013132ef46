using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;
using static Game.GalleryClient.ObjectDataToUpload;

namespace Game.Picker.People;

// Uploading own characters to the gallery, and again after they were changed.
public partial class CharacterPickerButton
{
    private const string UploadTitle = "Upload Person";

    private Picture? portrait;

    /// <summary>Raised to ask whether to upload the character: action if the player agrees, question, picture and title.</summary>
    public static event Action<Action, string, Picture?, string>? OnUploadButtonPressedEvent;

    /// <summary>Raised to start the upload.</summary>
    public static event Action<DIYSpawnButton.UploadRequest>? OnUploadingEvent;

    /// <summary>Whether an upload would add the character to the gallery or update it there.</summary>
    public ObjectUploadingState uploadingState { get; private set; } = ObjectUploadingState.insert;

    /// <summary>The gallery's id, if the character was uploaded before.</summary>
    public string? onlineId { get; private set; }

    /// <summary>Whether the gallery has the character in its present state, or the character came from there.</summary>
    public bool ShouldDisableUploadButton() => !UploadedObjectLibrary.CanBeUploaded(GalleryKey, isScene: false);

    public bool IsFromGallery => UploadedObjectLibrary.GetState(GalleryKey, isScene: false) == nameof(ObjectUploadingState.downloaded);

    public void ShowUploadConfirmation()
    {
        if (!IsDiy || ShouldDisableUploadButton()) return;
        UpdateUploadButton();
        var question = messageData?.GetUploadQuestion(displayText.Text, isKnown: uploadingState == ObjectUploadingState.update) ?? "";
        OnUploadButtonPressedEvent.Raise(handler => handler(UploadObject, question, Portrait, UploadTitle));
    }

    /// <summary>Updates <see cref="uploadingState"/> and <see cref="onlineId"/>.</summary>
    public void UpdateUploadButton()
    {
        onlineId = UploadedObjectLibrary.GetOnlineObjectID(GalleryKey, isScene: false);
        uploadingState = onlineId is null ? ObjectUploadingState.insert : ObjectUploadingState.update;
    }

    /// <summary>The character's picture. If the cell shows a preview instead, it is read from the file.</summary>
    public Picture? Portrait
    {
        get
        {
            if (displayImage?.Picture is { } shown) return shown;
            if (portrait is null && DIYObjectLibrary.Instance?.GetObjectFiles(diyObjectType, objectName) is [var file, ..])
                ReplacePortrait(SerDes.DeserializeImage(file));
            return portrait;
        }
    }

    private void ReplacePortrait(Picture? picture)
    {
        if (portrait is { } previous) TextureMemoryManager.Remove(previous, Object);
        portrait = picture;
        TextureMemoryManager.Add(picture, Object);
    }

    private string GalleryKey => DIYObjectLibrary.GetNameWithoutDeviceId(objectName);

    private void UploadObject()
    {
        var files = DIYObjectLibrary.Instance?.GetObjectFiles(diyObjectType, objectName) ?? [];
        OnUploadingEvent.Raise(new DIYSpawnButton.UploadRequest(files, objectName, diyObjectType, $"{uploadingState}", onlineId, Portrait));
    }
}
