using Game.App.Storing;

namespace Game.App.Navigation;

/// <summary>Which of the player's own scenes is open or about to open: all of them play in the same few places, and only the file is another.</summary>
public static class OwnScene
{
    public const string SavePrefix = "diy_";
    public const string HouseSavePrefix = "diy_House_";
    public const string FileEnding = "_gameData";

    /// <summary>What it is saved under.</summary>
    public static string SaveName { get; set; } = "";

    /// <summary>Whether a scene was saved under that name.</summary>
    public static bool Exists(string saveName) =>
        saveName.StartsWith(SavePrefix, StringComparison.Ordinal) && Path.GetFileName(saveName) == saveName && SerDes.Exists($"{saveName}{FileEnding}", isPersistentData: true);

    /// <param name="name">Its own name.</param>
    public static void Announce(string name, bool isHouse) => SaveName = $"{(isHouse ? HouseSavePrefix : SavePrefix)}{name}";
}
