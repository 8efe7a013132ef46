/*
 * Sends the stored number of placed items when the game quits or this component is destroyed, and
 * reports the first opening of the object picker through a helper for one-time events.
 */
using System.Globalization;
using Analytics;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.App.Storing;

namespace Game.App.Services;

/// <summary>Logs how players furnish their house.</summary>
public sealed class CozyHomeAnalyticsHelper : Component
{
    protected override void OnCreated() => Host.Quitting += LogItemCount;

    protected override void OnDestroyed()
    {
        Host.Quitting -= LogItemCount;
        LogItemCount();
    }

    [Operation]
    public void OnObjectPickerFirstOpened() =>
        FirstTimeEvents.LogOnce(
            AnalyticsKeys.COZY_HOME_OBJECT_PICKER_OPEN_FIRST_TIME, AnalyticsKeys.COZY_HOME_OBJECT_PICKER_OPEN_FIRST_TIME);

    /// <summary>
    /// Reads the count from the settings, so it must have been stored there before. It is sent as
    /// text, not as an integer.
    /// </summary>
    private static void LogItemCount() => AnalyticsLogger.LogEvent(
        AnalyticsKeys.COZY_HOME_ITEMS_PLACED,
        new AnalyticsLogger.Parameter(
            AnalyticsKeys.NUMBER_OF_ITEMS, Settings.GetInt(StorageKeys.ITEMS_IN_COZY_HOME).ToString(CultureInfo.InvariantCulture)));
}
