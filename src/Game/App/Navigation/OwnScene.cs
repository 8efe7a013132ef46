using Game.App.Storing;

namespace Game.App.Navigation;

/// <summary>
/// Tells which of the scenes made by the player is open or about to open.
/// These scenes share a few places, and differ only in their save files.
/// </summary>
public static class OwnScene
{
    public const string SavePrefix = "diy_";
    public const string HouseSavePrefix = "diy_House_";
    public const string FileEnding = "_gameData";

    /// <summary>The name under which the scene is saved.</summary>
    public static string SaveName { get; set; } = "";

    public static bool Exists(string saveName) =>
        saveName.StartsWith(SavePrefix, StringComparison.Ordinal) && Path.GetFileName(saveName) == saveName
            && SerDes.Exists($"{saveName}{FileEnding}", isPersistentData: true);

    /// <param name="name">The scene's name without prefix.</param>
    public static void SetSaveName(string name, bool isHouse) => SaveName = $"{(isHouse ? HouseSavePrefix : SavePrefix)}{name}";
}
