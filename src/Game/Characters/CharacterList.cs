using Engine.Objects;

namespace Game.Characters;

/// <summary>All characters in the scene. Finds those that are near each other.</summary>
public sealed class CharacterList : Component
{
    /// <summary>Number of sorting orders that are reserved for each character.</summary>
    public const int CharacterBandwidthSize = 100;

    private static HashSet<Character> activeCharacters = [];
    private static HashSet<Character>? allCharacters;

    /// <summary>All characters that have been in the scene since it was loaded, also hidden ones, since they still hold items.</summary>
    public static HashSet<Character> AllCharacters => allCharacters ??= [];

    protected override void OnCreated()
    {
        activeCharacters = [];
        foreach (var character in Scenes.All<Character>()) AddCharacter(character);
        Character.OnEnabledEvent += AddCharacter;
        Character.OnDisabledEvent += RemoveCharacter;
    }

    protected override void OnDestroyed()
    {
        Character.OnEnabledEvent -= AddCharacter;
        Character.OnDisabledEvent -= RemoveCharacter;
        allCharacters?.Clear();
    }

    public void AddCharacter(Character character)
    {
        activeCharacters.Add(character);
        AllCharacters.Add(character);
    }

    public void RemoveCharacter(Character character) => activeCharacters.Remove(character);

    public int GetBandwidthStartIndexFor(int index) => index * CharacterBandwidthSize;

    /// <summary>Returns the nearest character within reach, null if there is none.</summary>
    public static Character? FindNearbyCharacter(Character character)
    {
        Character? best = null;
        var bestDistance = float.PositiveInfinity;
        foreach (var other in activeCharacters)
        {
            if (!IsNear(character, other, out var distance) || distance >= bestDistance) continue;
            best = other;
            bestDistance = distance;
        }
        return best;
    }

    public static HashSet<Character> FindAllNearbyCharacters(Character character)
    {
        var near = new HashSet<Character>();
        foreach (var other in activeCharacters)
            if (IsNear(character, other, out _)) near.Add(other);
        return near;
    }

    public static Character? GetCharacterByName(string characterName)
    {
        foreach (var character in activeCharacters)
            if (!character.IsDestroyed && character.GetName() == characterName) return character;
        return null;
    }

    /// <summary>Removes destroyed characters from <see cref="AllCharacters"/>.</summary>
    public static void Clean() => allCharacters?.RemoveDestroyed();

    /// <summary>Whether two characters are near each other. The larger of their two thresholds counts.</summary>
    private static bool IsNear(Character character, Character other, out float distance)
    {
        distance = float.PositiveInfinity;
        if (other == character || other.IsDestroyed) return false;
        var difference = character.Object.Position - other.Object.Position;
        distance = difference.Flat().LengthSquared();
        return distance < MathF.Max(character.CharacterProximityThresholdSquared, other.CharacterProximityThresholdSquared);
    }
}
