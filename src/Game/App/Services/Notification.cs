using Engine.Objects;

namespace Game.App.Services;

/// <summary>The text and icons of a notification, as defined by content.</summary>
public sealed class Notification : Asset
{
    [Setup] private string title = "";
    [Setup] private string message = "";
    [Setup] private string smallIcon = "";
    [Setup] private string largeIcon = "";

    public string Title => title;

    public string Message => message;

    /// <summary>The icon's name; empty for the system's default icon.</summary>
    public string SmallIcon => smallIcon;

    public string LargeIcon => largeIcon;

    /// <summary>The link to open when the notification is pressed. Has to be set before sending.</summary>
    public string IntentData { get; set; } = "";
}
