namespace Game.App.Services;

/// <summary>A category of notifications that players can switch off as a whole. By default they don't disturb.</summary>
public sealed record NotificationChannel(string Id, string Name, string Description)
{
    public NotificationImportance Importance { get; init; } = NotificationImportance.Default;

    public bool CanBypassDoNotDisturb { get; init; }

    public bool CanShowBadge { get; init; }

    public bool EnableLights { get; init; }

    public bool EnableVibration { get; init; }

    /// <summary>Whether a locked screen hides the notification's text.</summary>
    public bool IsPrivate { get; init; } = true;
}
