using Game.WorldModel.DiyObjects;

namespace Game.Characters.Wardrobe;

/// <summary>The characters that can be dressed: those of the game, and those that the player has dressed and named.</summary>
internal sealed class DressableCharacters
{
    private readonly CharacterDataList charactersList;
    private readonly HashSet<string> presetCharacterNameList = []; // the player's own characters
    private readonly Dictionary<string, List<SkinsDB>> characterNameToSkinsDBMap = [];

    public DressableCharacters(CharacterDataList charactersList)
    {
        this.charactersList = charactersList;
        foreach (var character in charactersList.Characters) AddClothes(character.GetName(), character);
    }

    /// <summary>Adds one of the player's own characters. Returns null if it doesn't exist or was added before.</summary>
    public Character? Add(string name)
    {
        if (!presetCharacterNameList.Add(name) || FindOwn(name) is not { } character) return null;
        AddClothes(name, character);
        return character;
    }

    /// <summary>Removes one of the player's own characters. Returns false for all others.</summary>
    public bool Remove(string name)
    {
        if (!presetCharacterNameList.Remove(name)) return false;
        characterNameToSkinsDBMap.Remove(name);
        return true;
    }

    /// <summary>Whether this is one of the player's own characters.</summary>
    public bool IsOwn(string name) => presetCharacterNameList.Contains(name);

    public Character? Find(string name) =>
        IsOwn(name) ? FindOwn(name) : charactersList.AllCharacters.FirstOrDefault(character => character.GetName() == name);

    /// <summary>Returns the names of all characters that can wear an outfit.</summary>
    public IEnumerable<string> FindWearers(Skin skin) =>
        characterNameToSkinsDBMap.Where(entry => entry.Value.Exists(clothes => clothes.ContainsSkin(skin)))
            .Select(static entry => entry.Key);

    private static Character? FindOwn(string name) => DIYObjectLibrary.Instance?.GetPresetCharacter(name)?.Get<Character>();

    private void AddClothes(string name, Character character)
    {
        if (character.Get<CharacterCustomizer>()?.CharacterCustomizationData is { } clothes)
            characterNameToSkinsDBMap[name] = [.. new[] { clothes.TopsDB, clothes.HairDB }.OfType<SkinsDB>()];
    }
}
