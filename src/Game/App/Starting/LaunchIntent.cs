using Game.App.Services;

namespace Game.App.Starting;

/// <summary>What the game was started for, beside playing: a link, or a notification that was pressed.</summary>
public static class LaunchIntent
{
    /// <summary>The address that it was started with.</summary>
    public static string? Link { get; set; }

    /// <summary>What a pressed notification carries: a link into the game.</summary>
    public static string? Notification { get; set; }
}
