using Game.WorldModel.DiyObjects;

namespace Game.Characters.Wardrobe;

/// <summary>
/// The characters that can be dressed: those of the game, and preset characters, which this or another player has made by dressing and
/// naming a silhouette.
/// </summary>
internal sealed class DressableCharacters
{
    private readonly CharacterDataList charactersList;
    private readonly HashSet<string> presetCharacterNameList = [];
    private readonly Dictionary<string, List<SkinsDB>> characterNameToSkinsDBMap = []; // without characters from downloaded places

    public DressableCharacters(CharacterDataList charactersList)
    {
        this.charactersList = charactersList;
        foreach (var character in charactersList.Characters) AddClothes(character.GetName(), character);
    }

    /// <summary>Adds a preset character. Returns null if it doesn't exist or was added before.</summary>
    public Character? Add(string name)
    {
        if (!presetCharacterNameList.Add(name) || FindPreset(name) is not { } character) return null;
        AddClothes(name, character);
        return character;
    }

    /// <summary>Removes a preset character. Returns false for all others.</summary>
    public bool Remove(string name)
    {
        if (!presetCharacterNameList.Remove(name)) return false;
        characterNameToSkinsDBMap.Remove(name);
        return true;
    }

    public Character? Find(string name) =>
        presetCharacterNameList.Contains(name)
            ? FindPreset(name)
            : charactersList.AllCharacters.FirstOrDefault(character => character.GetName() == name);

    /// <summary>Returns the names of the characters that can wear an outfit, except those from downloaded places.</summary>
    public IEnumerable<string> FindWearers(Skin skin) =>
        characterNameToSkinsDBMap.Where(entry => entry.Value.Exists(clothes => clothes.ContainsSkin(skin)))
            .Select(static entry => entry.Key);

    private static Character? FindPreset(string name) => DIYObjectLibrary.Instance?.GetPresetCharacter(name)?.Get<Character>();

    private void AddClothes(string name, Character character)
    {
        if (character.Get<CharacterCustomizer>()?.CharacterCustomizationData is { } clothes)
            characterNameToSkinsDBMap[name] = [.. new[] { clothes.TopsDB, clothes.HairDB }.OfType<SkinsDB>()];
    }
}
