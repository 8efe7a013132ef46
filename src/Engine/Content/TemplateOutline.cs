namespace Engine.Content;

/// <summary>What can be said of a template without making it.</summary>
public sealed class TemplateOutline
{
    private readonly MapNode blueprint;
    private readonly ClassNames classes;

    internal TemplateOutline(string key, MapNode blueprint, ClassNames classes) => (Key, this.blueprint, this.classes) = (key, blueprint, classes);

    public string Key { get; }

    /// <summary>The picture that it shows.</summary>
    public string? Picture => Text<Drawing.Sprite>(blueprint, "picture") ?? (blueprint["#Main"] is MapNode main ? Text<Drawing.Sprite>(main, "picture") : null);

    /// <summary>Whether its root has a component of this kind.</summary>
    public bool Has<T>() => Values<T>(blueprint) is not null;

    /// <summary>What content sets on a component of its root, if it is a text.</summary>
    public string? Text<T>(string field) => Text<T>(blueprint, field);

    /// <summary>What content sets on a component of its root, if it is a list of texts; else nothing.</summary>
    public IReadOnlyList<string> Texts<T>(string field) =>
        Values<T>(blueprint)?[field] is ListNode { Items: var items } ? [.. items.OfType<ValueNode>().Select(item => item.Text).OfType<string>()] : [];

    private string? Text<T>(MapNode thing, string field) => (Values<T>(thing)?[field] as ValueNode)?.Text is var text && text == Blueprints.TemplateKey ? Key : text;

    private MapNode? Values<T>(MapNode thing)
    {
        foreach (var (name, node) in thing.Entries)
            if (char.IsUpper(name[0]) && node is MapNode values && classes.Find(name, out _) is { } type && type.IsAssignableTo(typeof(T))) return values;
        return null;
    }
}
