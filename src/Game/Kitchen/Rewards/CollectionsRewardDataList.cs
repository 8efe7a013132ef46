using Engine.Objects;
using Game.App;
using Game.Kitchen.Collections;
using Game.WorldModel;

namespace Game.Kitchen.Rewards;

/// <summary>The rewards for complete collections, with their probabilities.</summary>
public sealed class CollectionsRewardDataList : Asset
{
    [Setup] private List<WeightedRandomItemTuple> commonRewards = [];
    [Setup] private List<CollectionRewardData> collectionRewardsList = [];
    [Setup] private UnlockedCollectionsItemList unlockedCollectionsItemList = null!;

    private Dictionary<string, CollectionRewardData>? collectionRewardsMap;
    private HashSet<string> rewardNames = [];

    /// <summary>Chooses a reward for a collection at random; null if there is none.</summary>
    /// <param name="collectionCompleted">Whether the player gets the reward, which is then saved.</param>
    public SceneObject? GetRandomRewardPrefab(string collectionName, bool collectionCompleted)
    {
        var reward = WeightedDraw.Choose(GetPossibleRewards(collectionName), static item => item.weight)?.itemPrefab;
        if (reward is not null && collectionCompleted)
            unlockedCollectionsItemList.OnSpawningReward(reward.Get<Base>()?.GetName() ?? reward.Name);
        return reward;
    }

    /// <summary>Updates the names for <see cref="IsReward"/>.</summary>
    public void UpdateRewardNames() =>
        rewardNames = [
            .. commonRewards.Concat(collectionRewardsList.SelectMany(static collection => collection.rewardPrefabs))
                .Select(static reward => reward.itemPrefab.Name),
        ];

    /// <summary>Whether there is a reward with this name.</summary>
    public bool IsReward(string name) => rewardNames.Contains(name);

    private List<WeightedRandomItemTuple> GetPossibleRewards(string collectionName)
    {
        collectionRewardsMap ??= collectionRewardsList.ToDictionary(static rewards => rewards.collectionName);
        if (!collectionRewardsMap.TryGetValue(collectionName, out var collectionRewards)) return commonRewards;
        return collectionRewards.includeCommonRewards
            ? [.. collectionRewards.rewardPrefabs, .. commonRewards] : collectionRewards.rewardPrefabs;
    }

    /// <summary>A reward with its relative probability.</summary>
    public sealed class WeightedRandomItemTuple
    {
        [Setup] public SceneObject itemPrefab { get; private set; } = null!;
        [Setup] public int weight { get; private set; } = 1;
    }

    /// <summary>The rewards for a single collection.</summary>
    public sealed class CollectionRewardData
    {
        [Setup] public string collectionName { get; private set; } = "";
        [Setup] public bool includeCommonRewards { get; private set; }
        [Setup] public List<WeightedRandomItemTuple> rewardPrefabs { get; private set; } = [];
    }
}
