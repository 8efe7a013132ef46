using Engine.Storage;
using Game.App.Services;

namespace Analytics;

/// <summary>Tells the makers of what a player does for the first time, and remembers that it has happened.</summary>
internal static class Firsts
{
    public static void Note(string eventName, string flag, params IReadOnlyList<AnalyticsLogger.Parameter> parameters)
    {
        if (Settings.GetFlag(flag)) return;
        AnalyticsLogger.LogEvent(eventName, parameters);
        Settings.SetFlag(flag, true);
    }
}
