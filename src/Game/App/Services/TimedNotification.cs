namespace Game.App.Services;

/// <summary>A notification as the system gets it. Pressing it opens the game and takes it away.</summary>
/// <param name="SmallIcon">An icon's name; without one the system shows its own.</param>
/// <param name="IntentData">What the game learns when it is opened by it: a link into the game.</param>
/// <param name="FireTime">When it comes, by the clock on the wall.</param>
public sealed record TimedNotification(string Title, string Text, string? SmallIcon, string? LargeIcon, string IntentData, DateTime FireTime);
