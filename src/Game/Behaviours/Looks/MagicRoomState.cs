using Engine.Objects;
using Engine.Storage;

namespace Game.Behaviours.Looks;

/// <summary>Remembers whether the magic room of grandma's house has been found.</summary>
public sealed class MagicRoomState : Component
{
    private const string MAGIC_ROOM_UNLOCKED = "magic_room_unlocked";

    public static bool IsUnlocked() => Settings.GetFlag(MAGIC_ROOM_UNLOCKED);

    [Operation]
    public void OnUnlock() => Settings.SetFlag(MAGIC_ROOM_UNLOCKED, true);
}
