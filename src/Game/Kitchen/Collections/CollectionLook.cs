using Engine.Content;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>The icon of a collection, for children who can't read, and its title. The asset has the collection's name.</summary>
public sealed class CollectionLook : Asset
{
    /// <summary>Shown on the collection's tab.</summary>
    [Setup] public Picture icon { get; private set; } = null!;

    /// <summary>
    /// The title that players read; if empty, the collection's name. That name can't change, because save files contain it.
    /// </summary>
    [Setup] public string title { get; private set; } = "";

    /// <summary>Passes on the collection's name, and its title as soon as that is loaded.</summary>
    public static void LoadTitle(string collectionName, Action<string> setTitle)
    {
        setTitle(collectionName);
        Load(collectionName, look =>
        {
            if (look.title != "") setTitle(look.title);
        });
    }

    /// <summary>Loads the look of a collection and passes it on, if it has one.</summary>
    public static void Load(string collectionName, Action<CollectionLook> apply)
    {
        if (!Assets.Exists<CollectionLook>(collectionName)) return;
        Assets.Load<CollectionLook>(collectionName).Then(look =>
        {
            if (look is not null) apply(look);
        });
    }
}
