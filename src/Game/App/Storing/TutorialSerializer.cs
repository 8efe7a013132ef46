using Engine.Storage;

namespace Game.App.Storing;

/// <summary>Stores which tutorials the player has finished. The settings are named after the tutorials' enum values.</summary>
public static class TutorialSerializer
{
    public const string TUTORIAL_STORAGE_KEY_PREFIX = "Tutorial:";

    public static bool HasFinishedTutorial(Enum tutorial) => Settings.GetFlag(KeyOf(tutorial));

    public static void SaveTutorialCompleted(Enum tutorial) => Settings.SetFlag(KeyOf(tutorial), true);

    public static void ResetTutorial(Enum tutorial) => Settings.Delete(KeyOf(tutorial));

    private static string KeyOf(Enum tutorial) => TUTORIAL_STORAGE_KEY_PREFIX + tutorial;
}
