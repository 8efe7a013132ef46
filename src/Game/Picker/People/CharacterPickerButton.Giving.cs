using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Post;
using Game.WorldModel.Made;
using static Game.Post.ObjectDataToUpload;

namespace Game.Picker.People;

// Somebody whom a player made can be given to the gallery, and again after she was changed.
public partial class CharacterPickerButton
{
    private const string UploadTitle = "Upload Person";

    private Picture? portrait;

    /// <summary>Gives her once the player has confirmed that: what to do then, what to ask, her picture, and a title.</summary>
    public static event Action<Action, string, Picture?, string>? OnUploadButtonPressedEvent;

    /// <summary>She is on her way to the gallery.</summary>
    public static event Action<DIYSpawnButton.UploadRequest>? OnUploadingEvent;

    /// <summary>What giving her would do.</summary>
    public ObjectUploadingState uploadingState { get; private set; } = ObjectUploadingState.insert;

    /// <summary>The gallery's id, if it knows her as she was before.</summary>
    public string? onlineId { get; private set; }

    /// <summary>The gallery has her as she is, or she came from there.</summary>
    public bool ShouldDisableUploadButton() => UploadedObjectLibrary.GetState(GalleryKey, isScene: false) is { } state && state != nameof(ObjectUploadingState.update);

    public bool CameFromGallery => UploadedObjectLibrary.GetState(GalleryKey, isScene: false) == nameof(ObjectUploadingState.downloaded);

    public void ShowUploadConfirmation()
    {
        if (!IsDiy || ShouldDisableUploadButton()) return;
        UpdateUploadButton();
        var question = messageData?.AskToGive(displayText.Text, isKnown: uploadingState == ObjectUploadingState.update) ?? "";
        OnUploadButtonPressedEvent.Raise(tell => tell(UploadObject, question, Portrait, UploadTitle));
    }

    /// <summary>Asks the gallery's records anew.</summary>
    public void UpdateUploadButton()
    {
        onlineId = UploadedObjectLibrary.GetOnlineObjectID(GalleryKey, isScene: false);
        uploadingState = onlineId is null ? ObjectUploadingState.insert : ObjectUploadingState.update;
    }

    /// <summary>Her picture. Who isn't shown by it has one all the same.</summary>
    public Picture? Portrait
    {
        get
        {
            if (displayImage?.Picture is { } shown) return shown;
            if (portrait is null && DIYObjectLibrary.Instance?.GetObjectFiles(diyObjectType, objectName) is [var file, ..]) KeepPortrait(SerDes.DeserializeImage(file));
            return portrait;
        }
    }

    private void KeepPortrait(Picture? picture)
    {
        if (portrait is { } last) TextureMemoryManager.Remove(last, Object);
        TextureMemoryManager.Add(portrait = picture, Object);
    }

    private string GalleryKey => DIYObjectLibrary.GetNameWithoutDeviceId(objectName);

    private void UploadObject()
    {
        var files = DIYObjectLibrary.Instance?.GetObjectFiles(diyObjectType, objectName) ?? [];
        OnUploadingEvent.Raise(new DIYSpawnButton.UploadRequest(files, objectName, diyObjectType, $"{uploadingState}", onlineId, Portrait));
    }
}
