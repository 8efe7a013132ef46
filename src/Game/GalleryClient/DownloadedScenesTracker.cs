namespace Game.GalleryClient;

/// <summary>Holds the name of the scene that the player has opened last from the gallery or the menu of own scenes.</summary>
public static class DownloadedScenesTracker
{
    public static string CurrentScene { get; set; } = "";
}
