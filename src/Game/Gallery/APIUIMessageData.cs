/*
 * Holds the texts of the gallery's dialogs for uploads, updates, downloads, deletion and timeouts
 * as data of an engine asset. Each private field marked Setup backs one get-only property, so
 * other code can read a text but not replace it. The properties hand out the text exactly as
 * stored: whoever shows it has to put the real name in place of the placeholder.
 */
using Engine.Objects;

namespace Game.Gallery;

/// <summary>What the gallery's dialogs say. "{name}" stands for the thing or scene.</summary>
public sealed class APIUIMessageData : Asset
{
    [Setup] private string uploadConfirmationMessage = "";
    [Setup] private string updateConfirmationMessage = "";
    [Setup] private string uploadingMessage = "";
    [Setup] private string uploadCompletedMessage = "";
    [Setup] private string downloadConfirmationMessage = "";
    [Setup] private string downloadingMessage = "";
    [Setup] private string downloadCompletedMessage = "";
    [Setup] private string timedOutMessage = "";
    [Setup] private string deleteMessage = "";

    public string UploadConfirmationMessage => uploadConfirmationMessage;

    public string UpdateConfirmationMessage => updateConfirmationMessage;

    public string UploadingMessage => uploadingMessage;

    public string UploadCompletedMessage => uploadCompletedMessage;

    public string DownloadConfirmationMessage => downloadConfirmationMessage;

    public string DownloadingMessage => downloadingMessage;

    public string DownloadCompletedMessage => downloadCompletedMessage;

    public string TimedOutMessage => timedOutMessage;

    public string DeleteMessage => deleteMessage;
}
