using Engine.Drawing;
using Engine.Objects;

namespace Game.Characters;

/// <summary>A look: pictures that take the places of others of the same name.</summary>
public sealed class Skin : Asset
{
    [Setup] private List<Picture> sprites = [];

    private Dictionary<string, Picture>? map;

    public IReadOnlyList<Picture> Sprites => sprites;

    /// <summary>The picture for a name, if this look has one.</summary>
    public Picture? this[string name] => map?.GetValueOrDefault(name);

    /// <summary>Sorts its pictures by name, once.</summary>
    /// <param name="common">Lends the pictures that this look lacks.</param>
    public void Initialize(Skin? common)
    {
        if (map is not null) return;
        map = [];
        foreach (var sprite in common?.sprites ?? []) map[sprite.Name] = sprite;
        foreach (var sprite in sprites) map[sprite.Name] = sprite;
    }
}
