using Engine.Objects;
using Game.App.Navigation;
using Game.Characters;
using Game.WorldModel.Formats;

namespace Game.Places;

/// <summary>
/// Records where each character is: in a place, in a bag that another character holds, or nowhere. Own places are exempt: they may contain
/// any character, wherever else it is. Their save files tell who is there, and what happens there changes no location.
/// </summary>
public static class CharacterLocations
{
    /// <summary>The location of a character that was called away from its place. It stays hidden until it is called again.</summary>
    private const string Nowhere = "";

    /// <summary>
    /// The scene of each character. For a character in a bag, the name of the one that holds the bag instead.
    /// A character that was sent home has no entry. It belongs to the next place in which it is built.
    /// </summary>
    private static Dictionary<string, string> Locations => CharacterSpawner.SpawnedCharactersMap;

    // ---- where a character is

    /// <summary>Whether a character is in another place and has to leave that first. False in own places.</summary>
    public static bool IsInOtherPlace(string character) =>
        !PlaceName.Current.IsOwn
            && new PlaceName(FollowCarriers(character).Last()) is { IsSaved: true } place && place != PlaceName.Current;

    /// <summary>
    /// Returns the name of a character, then that of the character in whose bag it sits, and so on.
    /// The name of the scene in which they all are comes last, unless they are nowhere or were sent home.
    /// </summary>
    public static IEnumerable<string> FollowCarriers(string character)
    {
        yield return character;
        // Counts the steps, since two characters may carry each other according to a damaged save file.
        for (var left = Locations.Count; left > 0; left--)
        {
            if (Locations.GetValueOrDefault(character) is not { Length: > 0 } location) yield break;
            yield return character = location;
        }
    }

    // ---- whether a saved character belongs here

    /// <summary>Whether a character is still in a bag whose record contains it.</summary>
    /// <param name="carrier">The character that holds the bag.</param>
    /// <param name="isBuilt">Whether the character is already somewhere else in this place.</param>
    public static bool IsStillInBag(string character, Character carrier, bool isBuilt)
    {
        if (PlaceName.Current.IsOwn) return !isBuilt;
        var location = Locations.GetValueOrDefault(character);
        // Older versions saved the scene for characters in bags, too.
        return location == carrier.GetName() || (!isBuilt && location == PlaceName.Current.Scene);
    }

    /// <summary>Whether a character that was built belongs in this place, or in the bag of one that was built here.</summary>
    /// <param name="isSavedHere">Whether the save file of this place contains the character.</param>
    /// <param name="isBuilt">Whether a character with the given name was built here.</param>
    public static bool BelongsHere(string character, bool isSavedHere, Predicate<string> isBuilt)
    {
        if (PlaceName.Current.IsOwn) return isSavedHere;
        return !Locations.TryGetValue(character, out var location) || location == PlaceName.Current.Scene || isBuilt(location);
    }

    /// <summary>
    /// Removes saved locations that no longer exist: places that are neither in the game nor saved, and bags that the character has left.
    /// Places of missing packs have save files and are kept.
    /// </summary>
    public static void RemoveUnknown(CharacterData saved, IEnumerable<string> savedPlaces)
    {
        foreach (var (character, location) in saved.characterToSceneMap?.ToArray() ?? [])
            if (location != Nowhere && !Scenes.Exists(location) && !savedPlaces.Contains(new PlaceName(location).FileName)
                && !BaseData.Flatten(saved.GetHeldBy(location)).Any(record => record.name == character))
                saved.characterToSceneMap!.Remove(character);
    }

    // ---- changes

    /// <summary>Records that a character has come to this place, by itself or in a bag that another one holds.</summary>
    public static void MoveHere(string character, Character? carrier = null)
    {
        if (!PlaceName.Current.IsOwn) Locations[character] = carrier?.GetName() ?? PlaceName.Current.Scene;
    }

    /// <summary>Records that a character was sent home from this place.</summary>
    public static void SendHome(string character)
    {
        if (!PlaceName.Current.IsOwn) Locations.Remove(character);
    }

    /// <summary>Records that a character was called away from another place.</summary>
    public static void CallAway(string character) => Locations[character] = Nowhere;

    /// <summary>Removes deleted characters, so that new ones of the same name aren't looked for where those were.</summary>
    public static void Forget(Predicate<string> isDeleted)
    {
        foreach (var character in Locations.Keys.Where(isDeleted.Invoke).ToArray()) Locations.Remove(character);
    }
}
