namespace Game.App.Navigation;

/// <summary>Which of the player's own scenes is open or about to open: all of them play in the same few places, and only the file is another.</summary>
public static class OwnScene
{
    public const string SavePrefix = "diy_";
    public const string HouseSavePrefix = "diy_House_";

    /// <summary>What it is saved under.</summary>
    public static string SaveName { get; set; } = "";

    /// <param name="name">Its own name.</param>
    public static void Announce(string name, bool isHouse) => SaveName = $"{(isHouse ? HouseSavePrefix : SavePrefix)}{name}";
}
