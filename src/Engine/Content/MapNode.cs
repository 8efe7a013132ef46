namespace Engine.Content;

/// <summary>A map of names to values, in the order of the file.</summary>
public sealed record MapNode(Origin Origin, IReadOnlyDictionary<string, Node> Entries) : Node(Origin)
{
    private static readonly IReadOnlyDictionary<string, Node> None = new OrderedDictionary<string, Node>();

    public static MapNode Empty(Origin origin) => new(origin, None);

    /// <summary>Whether this object and its descendants are already merged with the templates that they extend.</summary>
    public bool IsResolved { get; init; }

    public Node? this[string key] => Entries.GetValueOrDefault(key);

    /// <summary>Returns a copy with one entry added or replaced.</summary>
    public MapNode With(string key, Node value) => this with { Entries = new OrderedDictionary<string, Node>(Entries) { [key] = value } };

    public override string Describe() => "a map";
}
