using Engine.Objects;

namespace Game.Characters;

/// <summary>The walls and floors from which random ones are chosen.</summary>
public sealed class RandomiserSkinsDB : Asset
{
    [Setup] private List<Skin> wallSkins = [];
    [Setup] private List<Skin> floorSkins = [];

    public IReadOnlyList<Skin> WallSkins => wallSkins;

    public IReadOnlyList<Skin> FloorSkins => floorSkins;
}
