using Engine.Objects;

namespace Game.Characters;

/// <summary>The roster: the templates of everybody whom the game knows.</summary>
public sealed class CharacterDataList : Asset
{
    [Setup] private List<Character> characters = [];

    private readonly List<Character> downloadableCharacters = [];

    /// <summary>Somebody has come with a place from afar.</summary>
    public event Action<Character>? OnArrivedEvent;

    /// <summary>Who has always been there.</summary>
    public IReadOnlyList<Character> Characters => characters;

    /// <summary>Who came with places from afar.</summary>
    public IReadOnlyList<Character> DownloadableCharacters => downloadableCharacters;

    public IEnumerable<Character> Everybody => characters.Concat(downloadableCharacters);

    public void AddCharacter(Character character) => AddOnce(characters, character);

    public void AddDownloadedCharacter(Character character)
    {
        if (AddOnce(downloadableCharacters, character)) OnArrivedEvent.Raise(character);
    }

    private static bool AddOnce(List<Character> list, Character character)
    {
        if (list.Contains(character)) return false;
        list.Add(character);
        return true;
    }
}
