namespace Game.App.Services;

/// <summary>How much a notification may disturb.</summary>
public enum NotificationImportance { None = 0, Low = 2, Default = 3, High = 4 }
