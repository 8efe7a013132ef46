using Engine.Content;
using Engine.Objects;

namespace Game.Map.GrownUps;

/// <summary>Lets the makers decide from afar which of their games they show.</summary>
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
