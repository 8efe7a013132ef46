using Engine.Objects;

namespace Engine.Tests.Objects;

/// <summary>Records the steps of its component's life, as "Cup created". Tests can add lines of their own.</summary>
internal class Recorder : Component
{
    private static readonly List<string> Lines = [];

    /// <summary>Raised for each step of a component, but not for the lines that tests add.</summary>
    public static event Action<string, Component>? Recorded;

    public static void Reset()
    {
        Lines.Clear();
        Recorded = null;
    }

    public static void Record(string line) => Lines.Add(line);

    /// <summary>Returns all lines since the last call, in order.</summary>
    public static string[] TakeLines()
    {
        string[] lines = [.. Lines];
        Lines.Clear();
        return lines;
    }

    protected void RecordStep(string what)
    {
        var line = $"{Name} {what}";
        Lines.Add(line);
        Recorded?.Invoke(line, this);
    }

    protected override void OnCreated() => RecordStep("created");

    protected override void OnEnabled() => RecordStep("enabled");

    protected override void OnStarted() => RecordStep("started");

    protected override void OnDisabled() => RecordStep("disabled");

    protected override void OnDestroyed() => RecordStep("destroyed");
}
