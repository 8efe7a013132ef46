using Engine.Objects;

namespace Game.Gallery;

/// <summary>What the gallery's dialogs say. "{name}" stands for the thing or scene.</summary>
public sealed class APIUIMessageData : Asset
{
    [Setup] public string deleteMessage { get; private set; } = "";
    [Setup] public string uploadConfirmationMessage { get; private set; } = "";
    [Setup] public string updateConfirmationMessage { get; private set; } = "";
}
