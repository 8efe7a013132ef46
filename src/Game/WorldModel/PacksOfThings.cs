namespace Game.WorldModel;

/// <summary>Knows which pack things, people, walls and floors were read from. Rooms travel from one player to another, and so must the packs that they need.</summary>
public static class PacksOfThings
{
    private static readonly Dictionary<string, string> packs = [];

    public static void Remember(string thing, string pack) => packs.TryAdd(thing, pack);

    /// <summary>The pack's name; empty for what came with the game.</summary>
    public static string Find(string thing) => packs.GetValueOrDefault(thing, "");
}
