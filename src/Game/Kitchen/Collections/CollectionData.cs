using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>A page of the book whose things content lists itself.</summary>
public sealed class CollectionData : Asset
{
    [Setup] private string collectionName = "";
    [Setup] private List<CollectionItemData>? collectionItems;

    public IReadOnlyList<CollectionItemData> CollectionItems => collectionItems ?? [];

    public void Add(CollectionItemData item) => (collectionItems ??= []).Add(item);

    /// <summary>Its things carry its name, which content writes only once.</summary>
    public void OnValidate()
    {
        foreach (var item in CollectionItems) item.collectionName = collectionName;
    }
}
