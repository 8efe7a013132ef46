using Engine.Objects;
using Game.Kitchen.Collections;

namespace Game.Kitchen.FullScreen;

/// <summary>All birds for the telescope, and the collection to which they belong.</summary>
public sealed class TelescopeBirdSpawnDataList : Asset
{
    private const int PrefixLength = 5; // "Bird_"

    [Setup] private string birdsCollectionName = "";

    [Setup] public List<TelescopeBirdSpawnData> data { get; private set; } = [];

    /// <summary>Returns the collection item for the name of a bird's template, or null.</summary>
    public CollectionItemData? GetCollectionItemData(string template)
    {
        if (data.Find(bird => bird.birdPrefab?.Name == template) is not { } found) return null;
        var name = template[PrefixLength..].Replace('_', ' ');
        return new CollectionItemData($"{birdsCollectionName}.{name}", name, birdsCollectionName, found.starsRewarded);
    }
}
