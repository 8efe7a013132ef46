using Engine.Objects;

namespace Game.App.Services;

/// <summary>Does one thing or another, as the makers decide from afar.</summary>
public sealed class ABTest : Component
{
    [Setup] private string parameterName = "";
    [Setup] private string defaultValue = "";
    [Setup] private List<ABTestValueToEvent> valueToEventsList = [];

    // After everybody's creation, so that the fetcher of this scene is there.
    protected override void OnStarted() => RemoteConfigFetcher.Instance?.Initialize(OnSetValue);

    /// <summary>Takes the value as it is now, and does what belongs to it.</summary>
    public void OnSetValue()
    {
        if (IsGone) return;
        if (parameterName == "") OutsideServices.CrashReports.Log($"AB Test on {Name} - Parameter name is null");
        var value = parameterName == "" ? "" : OutsideServices.Configuration.GetText(parameterName);
        if (string.IsNullOrWhiteSpace(value)) value = defaultValue;
        valueToEventsList.Find(choice => choice.value == value)?.events.InvokeAll();
    }

    /// <summary>What happens for one value.</summary>
    public sealed class ABTestValueToEvent
    {
        [Setup] public string value { get; set; } = "";
        [Setup] public InteractionList events { get; set; } = new();
    }
}
