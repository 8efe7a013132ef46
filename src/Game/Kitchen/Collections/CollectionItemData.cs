using Engine.Drawing;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>Something that can be found: a dish, a bird, a lesson. It brings stars.</summary>
public sealed class CollectionItemData
{
    [Setup] private string itemID = "";

    public CollectionItemData(string itemID, string itemName, string collectionName, int numStars) =>
        (this.itemID, this.itemName, this.collectionName, this.numStars) = (itemID, itemName, collectionName, numStars);

    private CollectionItemData() { }

    /// <summary>What the book calls it.</summary>
    [Setup] public string itemName { get; private set; } = "";

    /// <summary>The page it stands on; the store has one for whatever names none.</summary>
    [Setup] public string collectionName { get; internal set; } = "";

    [Setup] public int numStars { get; private set; } = 1;

    /// <summary>What it looks like. A dish looks like the template that it is named after.</summary>
    [Setup] public Picture? picture { get; private set; }

    /// <summary>What players' files call it.</summary>
    public string GetID() => string.IsNullOrWhiteSpace(itemID) ? $"{collectionName}.{itemName}" : itemID;
}
