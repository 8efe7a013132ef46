using Engine.Objects;

namespace Engine.Tests.Objects;

/// <summary>Notes each step of its life, as "Cup created"; what else happens can be noted beside it.</summary>
internal class Diary : Component
{
    private static readonly List<string> Lines = [];

    /// <summary>Hears of each line at the moment it is written.</summary>
    public static event Action<string, Component>? Written;

    public static void Begin()
    {
        Lines.Clear();
        Written = null;
    }

    public static void Note(string line) => Lines.Add(line);

    /// <summary>Everything since the last time, in order.</summary>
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
