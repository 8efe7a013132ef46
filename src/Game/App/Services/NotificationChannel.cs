namespace Game.App.Services;

/// <summary>A kind of notification that players can switch off as a whole.</summary>
public sealed record NotificationChannel(string Id, string Name, string Description);
