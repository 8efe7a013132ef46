namespace Game.App.Services;

/// <summary>What the game was started for, beside playing.</summary>
public static class LaunchIntent
{
    /// <summary>The address that it was started with, such as that of a notification that was pressed.</summary>
    public static string? Link { get; set; }
}
