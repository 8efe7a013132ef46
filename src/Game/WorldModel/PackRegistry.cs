namespace Game.WorldModel;

/// <summary>
/// Stores which pack each item, character, wall and floor was loaded from.
/// A room that is given to another player needs the same packs there.
/// </summary>
public static class PackRegistry
{
    private static readonly Dictionary<string, string> packs = [];

    public static void Register(string name, string pack) => packs.TryAdd(name, pack);

    /// <summary>Returns the pack's name, or an empty string for content that came with the game.</summary>
    public static string Find(string name) => packs.GetValueOrDefault(name, "");
}
