namespace Game.Post;

/// <summary>Knows which scene the player went to last.</summary>
public static class DownloadedScenesTracker
{
    public static string CurrentScene { get; set; } = "";
}
