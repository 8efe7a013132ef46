using Engine.Objects;

namespace Game.Kitchen.Rewards;

/// <summary>Announces that a collection's reward has come. There are no collections yet, so nothing raises it.</summary>
public static class CollectionRewardPopup
{
    public static event Action? OnRewardSpawnedEvent;

    public static void RewardSpawned() => OnRewardSpawnedEvent.Raise();
}
