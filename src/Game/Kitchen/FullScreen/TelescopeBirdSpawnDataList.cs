using Engine.Objects;
using Game.Kitchen.Collections;

namespace Game.Kitchen.FullScreen;

/// <summary>All birds of the telescope, and the page of the book that they belong to.</summary>
public sealed class TelescopeBirdSpawnDataList : Asset
{
    private const int PrefixLength = 5; // "Bird_"

    [Setup] private string birdsCollectionName = "";

    [Setup] public List<TelescopeBirdSpawnData> data { get; private set; } = [];

    /// <summary>What a bird is in the book, by the name of its template.</summary>
    public CollectionItemData? GetCollectionItemData(string template)
    {
        if (data.Find(bird => bird.birdPrefab?.Name == template) is not { } found) return null;
        var name = template[PrefixLength..].Replace('_', ' ');
        return new CollectionItemData($"{birdsCollectionName}.{name}", name, birdsCollectionName, found.starsRewarded);
    }
}
