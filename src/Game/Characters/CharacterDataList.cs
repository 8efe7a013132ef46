using Engine.Objects;

namespace Game.Characters;

/// <summary>The roster: the templates of everybody whom the game knows.</summary>
public sealed class CharacterDataList : Asset
{
    [Setup] private List<Character> characters = [];

    private readonly List<Character> downloadableCharacters = [];

    /// <summary>Who has always been there.</summary>
    public IReadOnlyList<Character> Characters => characters;

    /// <summary>Who came with places from afar.</summary>
    public IReadOnlyList<Character> DownloadableCharacters => downloadableCharacters;

    public void AddCharacter(Character character) => AddOnce(characters, character);

    public void AddDownloadedCharacter(Character character) => AddOnce(downloadableCharacters, character);

    private static void AddOnce(List<Character> list, Character character)
    {
        if (!list.Contains(character)) list.Add(character);
    }
}
