namespace Game.App.Services;

/// <summary>What became of a notification.</summary>
public enum NotificationStatus { Unavailable, Unknown, Scheduled, Delivered }
