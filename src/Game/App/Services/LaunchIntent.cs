namespace Game.App.Services;

/// <summary>Holds the link with which the game was started.</summary>
public static class LaunchIntent
{
    /// <summary>The link, for example from a notification; null if there is none or it has been handled.</summary>
    public static string? Link { get; set; }
}
