using Engine.Storage;

namespace Game.App.Services;

/// <summary>Counts how often the game was started.</summary>
public static class Sessions
{
    private const string CountKey = "Sessions:count";

    /// <summary>The number of starts, including the current one.</summary>
    public static int Count => Settings.GetInt(CountKey);

    public static void Begin() => Settings.SetInt(CountKey, Count + 1);
}
