using Engine.Objects;

namespace Game.App.Services;

/// <summary>A message that calls the player back when something in a place is ready.</summary>
public sealed class Notification : Asset
{
    [Setup] private string title = "";
    [Setup] private string message = "";
    [Setup] private string smallIcon = "";
    [Setup] private string largeIcon = "";

    public string Title => title;

    public string Message => message;

    /// <summary>An icon's name; empty for the system's own.</summary>
    public string SmallIcon => smallIcon;

    public string LargeIcon => largeIcon;

    /// <summary>Where it leads to, usually a link into the game. Whoever sends it says so.</summary>
    public string IntentData { get; set; } = "";
}
