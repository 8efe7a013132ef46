using Engine.Objects;

namespace Engine.Tests.Objects;

/// <summary>Records the steps of its component's life, as "Cup created". Tests can add lines of their own.</summary>
internal class Diary : Component
{
    private static readonly List<string> Lines = [];

    /// <summary>Raised for each line, right when it is written.</summary>
    public static event Action<string, Component>? Written;

    public static void Begin()
    {
        Lines.Clear();
        Written = null;
    }

    public static void Note(string line) => Lines.Add(line);

    /// <summary>Returns all lines since the last call, in order.</summary>
    public static string[] Read()
    {
        string[] read = [.. Lines];
        Lines.Clear();
        return read;
    }

    protected void Write(string what)
    {
        var line = $"{Name} {what}";
        Lines.Add(line);
        Written?.Invoke(line, this);
    }

    protected override void OnCreated() => Write("created");

    protected override void OnEnabled() => Write("enabled");

    protected override void OnStarted() => Write("started");

    protected override void OnDisabled() => Write("disabled");

    protected override void OnDestroyed() => Write("destroyed");
}
