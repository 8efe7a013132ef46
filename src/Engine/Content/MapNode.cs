namespace Engine.Content;

/// <summary>Named values, in the order in which they were written.</summary>
public sealed record MapNode(Origin Origin, IReadOnlyDictionary<string, Node> Entries) : Node(Origin)
{
    private static readonly IReadOnlyDictionary<string, Node> None = new OrderedDictionary<string, Node>();

    public static MapNode Empty(Origin origin) => new(origin, None);

    /// <summary>An object that names nothing to extend any more, nor does any below it.</summary>
    public bool IsLaid { get; init; }

    public Node? this[string key] => Entries.GetValueOrDefault(key);

    /// <summary>The same map with one more entry, or another value for one.</summary>
    public MapNode With(string key, Node value) => this with { Entries = new OrderedDictionary<string, Node>(Entries) { [key] = value } };

    public override string Describe() => "a map";
}
