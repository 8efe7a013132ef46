using Engine.Objects;
using Game.Kitchen.Collections;
using Game.WorldModel;

namespace Game.Kitchen.Rewards;

/// <summary>What there is to be had for full pages, and how likely each of it is.</summary>
public sealed class CollectionsRewardDataList : Asset
{
    [Setup] private List<WeightedRandomItemTuple> commonRewards = [];
    [Setup] private List<CollectionRewardData> collectionRewardsList = [];
    [Setup] private UnlockedCollectionsItemList unlockedCollectionsItemList = null!;

    private Dictionary<string, CollectionRewardData>? collectionRewardsMap;
    private HashSet<string> rewardNames = [];

    /// <summary>Draws a reward for a page; there may be none.</summary>
    /// <param name="collectionName">The page.</param>
    /// <param name="collectionCompleted">The player gets it, so that is written down.</param>
    public SceneObject? GetRandomRewardPrefab(string collectionName, bool collectionCompleted)
    {
        var pool = PoolOf(collectionName);
        var drawn = Chance.Dice.Next(Math.Max(0, pool.Sum(static reward => reward.weight)));
        var reward = pool.Find(reward => (drawn -= reward.weight) < 0)?.itemPrefab;
        if (reward is not null && collectionCompleted) unlockedCollectionsItemList.OnSpawningReward(reward.Get<Base>()?.GetName() ?? reward.Name);
        return reward;
    }

    /// <summary>Notes what every reward is called, as it is now.</summary>
    public void UpdateRewardNames() =>
        rewardNames = [.. commonRewards.Concat(collectionRewardsList.SelectMany(static own => own.rewardPrefabs)).Select(static reward => reward.itemPrefab.Name)];

    /// <summary>Whether something of this name is given for a full page.</summary>
    public bool IsReward(string name) => rewardNames.Contains(name);

    private List<WeightedRandomItemTuple> PoolOf(string collectionName)
    {
        collectionRewardsMap ??= collectionRewardsList.ToDictionary(static rewards => rewards.collectionName);
        if (!collectionRewardsMap.TryGetValue(collectionName, out var own)) return commonRewards;
        return own.includeCommonRewards ? [.. own.rewardPrefabs, .. commonRewards] : own.rewardPrefabs;
    }

    /// <summary>A reward, and how many lots it has.</summary>
    public sealed class WeightedRandomItemTuple
    {
        [Setup] public SceneObject itemPrefab { get; private set; } = null!;
        [Setup] public int weight { get; private set; } = 1;
    }

    /// <summary>What only one page gives.</summary>
    public sealed class CollectionRewardData
    {
        [Setup] public string collectionName { get; private set; } = "";
        [Setup] public bool includeCommonRewards { get; private set; }
        [Setup] public List<WeightedRandomItemTuple> rewardPrefabs { get; private set; } = [];
    }
}
