namespace Game.Gallery;

/// <summary>Knows which of the player's things are in the gallery. There is no gallery yet, so none are.</summary>
public static class UploadedObjectLibrary
{
    public static void Initialize() { }

    /// <param name="InGameID">The thing's name without its maker.</param>
    public static void DeleteFromLibrary(string InGameID, bool isScene) { }
}
