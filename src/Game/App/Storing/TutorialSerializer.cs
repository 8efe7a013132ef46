using Engine.Storage;

namespace Game.App.Storing;

/// <summary>Stores which tutorials the player has finished. The settings are named after the tutorials' enum values.</summary>
public static class TutorialSerializer
{
    public const string TUTORIAL_STORAGE_KEY_PREFIX = "Tutorial:";

    public static bool HasFinishedTutorial(Enum tutorial) => Settings.GetFlag(GetKey(tutorial));

    public static void SaveTutorialCompleted(Enum tutorial) => Settings.SetFlag(GetKey(tutorial), true);

    public static void ResetTutorial(Enum tutorial) => Settings.Delete(GetKey(tutorial));

    private static string GetKey(Enum tutorial) => TUTORIAL_STORAGE_KEY_PREFIX + tutorial;
}
