using Analytics;

namespace Game.App.Services;

/// <summary>Follows one chain of steps at a time, and tells the makers how far it went.</summary>
public static class FlowTracker
{
    private static string currentFlowName = "";
    private static string currentFlow = "";
    private static bool flowStarted;
    private static readonly OrderedDictionary<string, string> optionalParametersDataMap = [];

    /// <summary>Begins anew; a flow that was never ended is dropped.</summary>
    public static void StartFlowTracking(string flowName, string optionalParameterName = "", string optionalParameterValue = "")
    {
        (currentFlowName, currentFlow, flowStarted) = (flowName, "", true);
        optionalParametersDataMap.Clear();
        AddOptionalParameters(optionalParameterName, optionalParameterValue);
    }

    public static void AddEvent(string eventName)
    {
        if (flowStarted) currentFlow = string.IsNullOrWhiteSpace(currentFlow) ? eventName : $"{currentFlow}->{eventName}";
    }

    public static void AddOptionalParameters(string name, string value)
    {
        if (flowStarted && !string.IsNullOrWhiteSpace(name) && !string.IsNullOrWhiteSpace(value)) optionalParametersDataMap[name] = value;
    }

    public static void EndFlowTracking()
    {
        if (!flowStarted) return;
        var details = optionalParametersDataMap.Select(static pair => new AnalyticsLogger.Parameter(pair.Key, pair.Value));
        AnalyticsLogger.LogEvent(currentFlowName, [.. details, new AnalyticsLogger.Parameter(AnalyticsKeys.FLOW, currentFlow)]);
        (currentFlow, flowStarted) = ("", false);
    }
}
