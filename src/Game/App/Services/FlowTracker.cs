/*
 * Static state holds one sequence from its start to its end: a name, the steps joined into one
 * text, and optional parameters. Steps and parameters are ignored while no sequence is running.
 * Ending it sends everything as a single event.
 */
using Analytics;

namespace Game.App.Services;

/// <summary>Records a sequence of steps and sends it as one analytics event. Only one sequence is recorded at a time.</summary>
public static class FlowTracker
{
    private static string currentFlowName = "";
    private static string currentFlow = "";
    private static bool flowStarted;
    private static readonly OrderedDictionary<string, string> optionalParametersDataMap = [];

    /// <summary>Starts a new sequence. One that wasn't ended is dropped.</summary>
    public static void StartFlowTracking(string flowName, string optionalParameterName = "", string optionalParameterValue = "")
    {
        currentFlowName = flowName;
        currentFlow = "";
        // Must be set before the parameter is added below, which would be ignored otherwise.
        flowStarted = true;
        optionalParametersDataMap.Clear();
        AddOptionalParameters(optionalParameterName, optionalParameterValue);
    }

    public static void AddEvent(string eventName)
    {
        // The steps "Open" and "Buy" become "Open->Buy".
        if (flowStarted) currentFlow = string.IsNullOrWhiteSpace(currentFlow) ? eventName : $"{currentFlow}->{eventName}";
    }

    public static void AddOptionalParameters(string name, string value)
    {
        // A name that is added again replaces the earlier value, and blank names or values are
        // skipped.
        if (flowStarted && !string.IsNullOrWhiteSpace(name) && !string.IsNullOrWhiteSpace(value)) optionalParametersDataMap[name] = value;
    }

    public static void EndFlowTracking()
    {
        // A second call does nothing, so a sequence is sent at most once.
        if (!flowStarted) return;
        var details = optionalParametersDataMap.Select(static pair => new AnalyticsLogger.Parameter(pair.Key, pair.Value));
        AnalyticsLogger.LogEvent(currentFlowName, [.. details, new AnalyticsLogger.Parameter(AnalyticsKeys.FLOW, currentFlow)]);
        currentFlow = "";
        flowStarted = false;
    }
}
