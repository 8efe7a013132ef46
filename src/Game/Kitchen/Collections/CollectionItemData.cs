using Engine.Drawing;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>An item of the collection book that can be unlocked, such as a dish, a bird or a tutorial. It brings stars.</summary>
public sealed class CollectionItemData
{
    [Setup] private string itemID = "";

    public CollectionItemData(string itemID, string itemName, string collectionName, int numStars) =>
        (this.itemID, this.itemName, this.collectionName, this.numStars) = (itemID, itemName, collectionName, numStars);

    private CollectionItemData() { }

    /// <summary>The name in the collection book.</summary>
    [Setup] public string itemName { get; private set; } = "";

    /// <summary>The collection that contains the item; if empty, <see cref="UnlockedCollectionsItemList.DefaultListName"/>.</summary>
    [Setup] public string collectionName { get; internal set; } = "";

    [Setup] public int numStars { get; private set; } = 1;

    /// <summary>The item's picture. Dishes have none, and look like the template with their id.</summary>
    [Setup] public Picture? picture { get; private set; }

    /// <summary>Returns the id in save files.</summary>
    public string GetID() => string.IsNullOrWhiteSpace(itemID) ? $"{collectionName}.{itemName}" : itemID;
}
