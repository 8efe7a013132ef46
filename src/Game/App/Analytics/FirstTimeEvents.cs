using Engine.Storage;
using Game.App.Services;

namespace Analytics;

/// <summary>Logs analytics events that happen only once per player.</summary>
internal static class FirstTimeEvents
{
    public static void LogOnce(string eventName, string flagKey, params IReadOnlyList<AnalyticsLogger.Parameter> parameters)
    {
        if (Settings.GetFlag(flagKey)) return;
        AnalyticsLogger.LogEvent(eventName, parameters);
        Settings.SetFlag(flagKey, true);
    }
}
