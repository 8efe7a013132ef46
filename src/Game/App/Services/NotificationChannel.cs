namespace Game.App.Services;

/// <summary>A kind of notification that players can switch off as a whole. Unless it says otherwise, it is a quiet one.</summary>
public sealed record NotificationChannel(string Id, string Name, string Description)
{
    public NotificationImportance Importance { get; init; } = NotificationImportance.Default;

    public bool CanBypassDoNotDisturb { get; init; }

    public bool CanShowBadge { get; init; }

    public bool EnableLights { get; init; }

    public bool EnableVibration { get; init; }

    /// <summary>A locked screen shows only that there is one.</summary>
    public bool IsPrivate { get; init; } = true;
}
