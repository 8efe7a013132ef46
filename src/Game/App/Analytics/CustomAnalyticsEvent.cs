using Engine;
using Engine.Objects;
using Game.App.Services;

namespace Analytics;

/// <summary>Something that content itself wants the makers to know.</summary>
public sealed class CustomAnalyticsEvent : Asset
{
    [Setup] private string eventName = "";
    [Setup] private AnalyticsLogger.Parameter[] parameters = [];

    public void LogEvent()
    {
        if (string.IsNullOrWhiteSpace(eventName)) Log.Error($"{Name} - Custom Analytics Event - name is empty!");
        else AnalyticsLogger.LogEvent(eventName, parameters);
    }

    /// <summary>Makes it a step of the flow that is being followed.</summary>
    public void AddEventToFlow() => FlowTracker.AddEvent(eventName);
}
