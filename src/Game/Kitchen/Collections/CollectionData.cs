using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>A collection whose items are listed in content.</summary>
public sealed class CollectionData : Asset
{
    [Setup] private string collectionName = "";
    [Setup] private List<CollectionItemData>? collectionItems;

    public IReadOnlyList<CollectionItemData> CollectionItems => collectionItems ?? [];

    public void Add(CollectionItemData item) => (collectionItems ??= []).Add(item);

    /// <summary>Gives the collection's name to its items, because content contains it only once.</summary>
    public void OnValidate()
    {
        foreach (var item in CollectionItems) item.collectionName = collectionName;
    }
}
