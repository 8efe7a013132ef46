using Engine.Objects;

namespace Game.Gallery;

/// <summary>What the gallery's dialogs say. "{name}" stands for the thing or scene.</summary>
public sealed class APIUIMessageData : Asset
{
    [Setup] public string uploadConfirmationMessage { get; private set; } = "";
    [Setup] public string updateConfirmationMessage { get; private set; } = "";
    [Setup] public string uploadingMessage { get; private set; } = "";
    [Setup] public string uploadCompletedMessage { get; private set; } = "";
    [Setup] public string downloadConfirmationMessage { get; private set; } = "";
    [Setup] public string downloadingMessage { get; private set; } = "";
    [Setup] public string downloadCompletedMessage { get; private set; } = "";
    [Setup] public string timedOutMessage { get; private set; } = "";
    [Setup] public string deleteMessage { get; private set; } = "";
}
