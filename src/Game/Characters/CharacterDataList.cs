using Engine.Objects;

namespace Game.Characters;

/// <summary>The roster: everybody whom the game knows, by the names of their templates.</summary>
public sealed class CharacterDataList : Asset
{
    [Setup] private List<string> characters = [];

    public IReadOnlyList<string> Characters => characters;
}
