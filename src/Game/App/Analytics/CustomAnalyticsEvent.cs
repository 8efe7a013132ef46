using Engine;
using Engine.Objects;
using Game.App.Services;

namespace Analytics;

/// <summary>An analytics event that is defined by content.</summary>
public sealed class CustomAnalyticsEvent : Asset
{
    [Setup] private string eventName = "";
    [Setup] private AnalyticsLogger.Parameter[] parameters = [];

    public void LogEvent()
    {
        if (string.IsNullOrWhiteSpace(eventName)) Log.Error($"{Name} - Custom Analytics Event - name is empty!");
        else AnalyticsLogger.LogEvent(eventName, parameters);
    }

    /// <summary>Adds the event to the flow that <see cref="FlowTracker"/> is recording.</summary>
    public void AddEventToFlow() => FlowTracker.AddEvent(eventName);
}
