/*
 * Holds the dialogs' texts and fills in names. The three question methods return finished text,
 * while the properties return the text as it was set, with any placeholder still in it. Code that
 * shows such a property with a name has to pass it through InsertName first.
 */
using Engine.Objects;

namespace Game.GalleryClient;

/// <summary>The messages in the gallery's dialogs. "{name}" is replaced by the name of the object or scene.</summary>
public sealed class APIUIMessageData : Asset
{
    /// <summary>
    /// An empty text stays empty even after a name was inserted, since there is no placeholder to
    /// replace.
    /// </summary>
    [Setup] private string uploadConfirmationMessage = "";
    [Setup] private string updateConfirmationMessage = "";
    [Setup] private string uploadingMessage = "";
    [Setup] private string uploadCompletedMessage = "";
    [Setup] private string downloadConfirmationMessage = "";
    [Setup] private string downloadingMessage = "";
    [Setup] private string downloadCompletedMessage = "";
    [Setup] private string timedOutMessage = "";
    [Setup] private string goneMessage = "";
    [Setup] private string deleteMessage = "";
    [Setup] private string tooFullMessage = "";

    public string UploadConfirmationMessage => uploadConfirmationMessage;

    public string UpdateConfirmationMessage => updateConfirmationMessage;

    public string UploadingMessage => uploadingMessage;

    public string UploadCompletedMessage => uploadCompletedMessage;

    public string DownloadConfirmationMessage => downloadConfirmationMessage;

    public string DownloadingMessage => downloadingMessage;

    public string DownloadCompletedMessage => downloadCompletedMessage;

    public string TimedOutMessage => timedOutMessage;

    public string GoneMessage => goneMessage;

    public string DeleteMessage => deleteMessage;

    public string TooFullMessage => tooFullMessage;

    /// <summary>Returns the question before an upload, or before another upload of something that has changed.</summary>
    public string GetUploadQuestion(string name, bool isKnown) =>
        InsertName(name, isKnown ? UpdateConfirmationMessage : UploadConfirmationMessage);

    public string GetDownloadQuestion(string name) => InsertName(name, DownloadConfirmationMessage);

    public string GetDeleteQuestion(string name) => InsertName(name, DeleteMessage);

    /// <summary>
    /// Replaces each occurrence and respects case, so "{Name}" stays as it is. "Fetch {name}?" with
    /// "Boat" becomes "Fetch Boat?", and a message without the placeholder comes back unchanged. An
    /// empty name just removes the placeholder.
    /// </summary>
    public static string InsertName(string name, string message) => message.Replace("{name}", name, StringComparison.Ordinal);
}
