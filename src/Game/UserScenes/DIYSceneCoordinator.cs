using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Knows which of the player's own scenes is open. There is no menu of them yet.</summary>
public static class DIYSceneCoordinator
{
    /// <summary>The player has begun a new scene; names it.</summary>
    public static event Action<string>? OnSceneCreatedEvent;

    /// <summary>The name that it is saved under.</summary>
    public static string CurrentDiySceneName { get; private set; } = "";

    public static void SetCurrentDIYSceneName(string name, bool isDiyHouse) => CurrentDiySceneName = isDiyHouse ? $"diy_House_{name}" : $"diy_{name}";

    public static void AnnounceCreated(string name) => OnSceneCreatedEvent.Raise(name);
}
