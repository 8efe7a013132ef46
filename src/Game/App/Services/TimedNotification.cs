namespace Game.App.Services;

/// <summary>A notification as the system receives it. Pressing it opens the game and removes the notification.</summary>
/// <param name="SmallIcon">The icon's name; null for the system's default icon.</param>
/// <param name="IntentData">The link that the game opens when the notification is pressed.</param>
/// <param name="FireTime">The local time at which the notification is shown.</param>
public sealed record TimedNotification(
    string Title, string Text, string? SmallIcon, string? LargeIcon, string IntentData, DateTime FireTime);
