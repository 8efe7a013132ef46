using Engine.Objects;

namespace Game.Characters;

/// <summary>Everybody who is here.</summary>
public sealed class CharacterList : Component
{
    /// <summary>All people created so far; some may be gone.</summary>
    public static HashSet<Character> allCharacters { get; } = [];

    /// <summary>Forgets who is gone.</summary>
    public static void Clean() => allCharacters.RemoveGone();

    public static Character? GetCharacterByName(string name)
    {
        foreach (var character in allCharacters)
            if (character.IsActiveAndEnabled && character.GetName() == name) return character;
        return null;
    }
}
