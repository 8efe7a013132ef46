using Engine.Storage;

namespace Game.App.Services;

/// <summary>Counts how often the game was started, as a phone would do.</summary>
public static class Sessions
{
    private const string CountKey = "Sessions:count";

    /// <summary>With the present one.</summary>
    public static int Count => Settings.GetInt(CountKey);

    public static void Begin() => Settings.SetInt(CountKey, Count + 1);
}
