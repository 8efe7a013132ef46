namespace Game.App.Services;

/// <summary>The state of a notification.</summary>
public enum NotificationStatus { Unavailable, Unknown, Scheduled, Delivered }
