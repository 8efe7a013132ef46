using Engine.Objects;

namespace Game.App.Services;

/// <summary>Runs one of several lists of interactions, depending on a value of the remote configuration.</summary>
public sealed class ABTest : Component
{
    [Setup] private string parameterName = "";
    [Setup] private string defaultValue = "";
    [Setup] private List<ABTestValueToEvent> valueToEventsList = [];

    // OnCreated would be too early: the scene's RemoteConfigFetcher may not exist yet.
    protected override void OnStarted() => RemoteConfigFetcher.Instance?.Initialize(OnSetValue);

    /// <summary>Reads the current value and runs the interactions for it.</summary>
    public void OnSetValue()
    {
        if (IsDestroyed) return;
        if (parameterName == "") ExternalServices.CrashReports.Log($"AB Test on {Name} - Parameter name is null");
        var value = parameterName == "" ? "" : ExternalServices.Configuration.GetText(parameterName);
        if (string.IsNullOrWhiteSpace(value)) value = defaultValue;
        valueToEventsList.Find(choice => choice.value == value)?.events.InvokeAll();
    }

    /// <summary>The interactions for one value.</summary>
    public sealed class ABTestValueToEvent
    {
        [Setup] public string value { get; set; } = "";
        [Setup] public InteractionList events { get; set; } = new();
    }
}
