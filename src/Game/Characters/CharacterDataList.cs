using Engine.Objects;

namespace Game.Characters;

/// <summary>The templates of all characters in the game.</summary>
public sealed class CharacterDataList : Asset
{
    [Setup] private List<Character> characters = [];

    private readonly List<Character> downloadableCharacters = [];

    /// <summary>Raised when a downloaded place has brought a character.</summary>
    public event Action<Character>? OnDownloadedCharacterAddedEvent;

    /// <summary>Characters that came with the game.</summary>
    public IReadOnlyList<Character> Characters => characters;

    /// <summary>Characters that came with downloaded places.</summary>
    public IReadOnlyList<Character> DownloadableCharacters => downloadableCharacters;

    public IEnumerable<Character> AllCharacters => characters.Concat(downloadableCharacters);

    public void AddCharacter(Character character) => AddOnce(characters, character);

    public void AddDownloadedCharacter(Character character)
    {
        if (AddOnce(downloadableCharacters, character)) OnDownloadedCharacterAddedEvent.Raise(character);
    }

    private static bool AddOnce(List<Character> list, Character character)
    {
        if (list.Contains(character)) return false;
        list.Add(character);
        return true;
    }
}
