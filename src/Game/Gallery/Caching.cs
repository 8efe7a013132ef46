namespace Game.Gallery;

/// <summary>Keeps pages of the gallery for when nobody answers. There is no gallery yet, so there are none.</summary>
public static class Caching
{
    /// <summary>Writes the list of fetched scenes, if it has changed.</summary>
    public static void SerializeDownloadScenesData() { }

    /// <summary>A scene was changed: what is kept of it is out of date.</summary>
    public static void RemoveSceneFromCache(string sceneId) { }
}
