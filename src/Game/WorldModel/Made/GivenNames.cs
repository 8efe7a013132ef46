using Game.App.Storing;

namespace Game.WorldModel.Made;

/// <summary>
/// What things and people are known by in rooms and files. No such name is given twice: other rooms still know what was thrown away, and would take the next one for it.
/// What players read may repeat.
/// </summary>
public static class GivenNames
{
    /// <summary>Stands between a name and what tells it from others of that name.</summary>
    private const char Mark = '#';

    /// <summary>For a new thing: what it is called, "#" and the maker's id.</summary>
    /// <param name="others">Names that are taken as well.</param>
    public static string MakeFor(string shownName, IEnumerable<string> others)
    {
        var given = FindAll().Concat(others).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var name = $"{shownName}{Mark}{UserInfo.User_ID}";
        for (var number = 2; given.Contains(name); number++) name = $"{shownName}-{number}{Mark}{UserInfo.User_ID}";
        return name;
    }

    /// <summary>For somebody who was dressed: what she is called, and a number only if somebody was known by that before.</summary>
    public static string MakeForDressed(string shownName)
    {
        var given = FindAll().ToHashSet(StringComparer.OrdinalIgnoreCase);
        var name = shownName;
        for (var number = 2; given.Contains(name); number++) name = $"{shownName}{Mark}{number}";
        return name;
    }

    /// <summary>For somebody who came with a pack after a player had called a friend like her.</summary>
    public static string MakeForNamesake(string name) => $"{name}{Mark}Pack";

    /// <summary>Somebody who was dressed is or was known by that name.</summary>
    public static bool HasBeenDressed(string name) => DIYSerializer.FindNames(DiyObjectType.PresetCharacter).Contains(name, StringComparer.OrdinalIgnoreCase);

    private static IEnumerable<string> FindAll() => Enum.GetValues<DiyObjectType>().SelectMany(DIYSerializer.FindNames);
}
