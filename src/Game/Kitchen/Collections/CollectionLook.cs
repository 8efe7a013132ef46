using Engine.Content;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>The pictures of a page, for those who can't read its name, and a title for those who can. It is called like the page.</summary>
public sealed class CollectionLook : Asset
{
    /// <summary>On its tab.</summary>
    [Setup] public Picture icon { get; private set; } = null!;

    /// <summary>What is written there, since the page's own name is kept in players' saves. Without one, the name is.</summary>
    [Setup] public string title { get; private set; } = "";

    /// <summary>Writes the title of a page.</summary>
    public static void WriteTitle(string collectionName, Action<string> write)
    {
        write(collectionName);
        Find(collectionName, look =>
        {
            if (look.title != "") write(look.title);
        });
    }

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
