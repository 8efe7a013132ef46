using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Fetches other players' scenes from the gallery. There is no gallery to fetch from yet.</summary>
public sealed class DIYSceneDownloader : Component
{
    /// <summary>A scene is here now, saved under this name.</summary>
    public static event Action<string>? OnFinishedDownloadingSceneEvent;

    internal static void Announce(string saveName) => OnFinishedDownloadingSceneEvent.Raise(saveName);
}
