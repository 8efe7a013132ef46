namespace Game.WorldModel;

/// <summary>Knows which pack a thing was read from. Rooms travel from one player to another, and so must the packs that their things come from.</summary>
public static class PacksOfThings
{
    private static readonly Dictionary<string, string> packs = [];

    public static void Remember(string thing, string pack) => packs.TryAdd(thing, pack);

    /// <summary>The pack's name; empty if the thing came with the game.</summary>
    public static string Find(string thing) => packs.GetValueOrDefault(thing, "");
}
