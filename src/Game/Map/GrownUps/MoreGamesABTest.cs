using Engine.Content;
using Engine.Objects;

namespace Game.Map.GrownUps;

/// <summary>Lets the remote configuration choose which version of the area with other games is shown.</summary>
[NotForPacks]
public sealed class MoreGamesABTest : Component
{
    [Setup] private MoreGamesRemoteInitializer remoteInitializer = null!;

    public enum MoreGamesShowType { Default, Talewick }

    [Operation]
    public void SetMoreGamesShowType(MoreGamesShowType type)
    {
        remoteInitializer.SetMoreGamesContext(type);
        remoteInitializer.Download();
    }
}
