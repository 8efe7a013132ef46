namespace Game.App.Services;

/// <summary>Whether the online services can be used on this device.</summary>
public enum DependencyStatus { Unknown, Available, Unavailable }
