using Engine.Content;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>The pictures of a page, for those who can't read its name. It is called like the page.</summary>
public sealed class CollectionLook : Asset
{
    /// <summary>On its tab.</summary>
    [Setup] public Picture icon { get; private set; } = null!;

    /// <summary>In place of what hasn't been found yet.</summary>
    [Setup] public Picture unknown { get; private set; } = null!;

    /// <summary>Hands over the look of a page, if it has one.</summary>
    public static void Find(string collectionName, Action<CollectionLook> use)
    {
        if (!Assets.Exists<CollectionLook>(collectionName)) return;
        Assets.Load<CollectionLook>(collectionName).Then(look =>
        {
            if (look is not null) use(look);
        });
    }
}
