using Engine.Content;
using Engine.Objects;
using Game.App.Storing;

namespace Game.WorldModel.DiyObjects;

/// <summary>
/// Makes the names by which rooms and files refer to player-made objects and characters. None is given twice:
/// rooms that still refer to a deleted object would show the new one instead. Display names may repeat.
/// </summary>
public static class UniqueNames
{
    /// <summary>Separates the display name from the part that makes the whole name unique.</summary>
    private const char Separator = '#';

    /// <summary>Returns a name for a new object: its display name, "#" and the maker's id.</summary>
    /// <param name="moreTakenNames">More names that are taken.</param>
    public static string MakeFor(string displayName, IEnumerable<string> moreTakenNames)
    {
        // The gallery identifies all objects, characters, walls and floors by the part before "#".
        var takenNames = FindAll().Select(static name => $"{DIYObjectLibrary.GetNameWithoutDeviceId(name)}{Separator}{UserInfo.User_ID}")
            .Concat(moreTakenNames).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var name = $"{displayName}{Separator}{UserInfo.User_ID}";
        for (var number = 2; takenNames.Contains(name); number++) name = $"{displayName}-{number}{Separator}{UserInfo.User_ID}";
        return name;
    }

    /// <summary>Returns a name for a photographed wall or floor: its display name, with a number if anything else has had that.</summary>
    public static string MakeForLook(string displayName) => DIYObjectLibrary.GetNameWithoutDeviceId(MakeFor(displayName, []));

    /// <summary>
    /// Returns a name for a character that the player dressed: its display name, with a number if anything else has had that
    /// or if one of the game's own items has it.
    /// </summary>
    public static string MakeForDressed(string displayName)
    {
        var takenNames = FindAll().Select(DIYObjectLibrary.GetNameWithoutDeviceId).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var name = displayName;
        for (var number = 2; takenNames.Contains(name) || Assets.Exists<SceneObject>(name); number++) name = $"{displayName}-{number}";
        return name;
    }

    /// <summary>Returns a name for a character from a pack if the player has already given that character's name to another one.</summary>
    public static string MakeForPackCharacter(string name) => $"{name}{Separator}Pack";

    /// <summary>Whether a character that the player has dressed has or had this name.</summary>
    public static bool IsNameOfDressedCharacter(string name) =>
        DIYSerializer.FindNames(DiyObjectType.PresetCharacter).Contains(name, StringComparer.OrdinalIgnoreCase);

    private static IEnumerable<string> FindAll() => Enum.GetValues<DiyObjectType>().SelectMany(DIYSerializer.FindNames);
}
