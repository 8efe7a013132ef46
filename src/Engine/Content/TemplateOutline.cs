namespace Engine.Content;

/// <summary>Gives information about a template without creating it.</summary>
public sealed class TemplateOutline
{
    private readonly MapNode blueprint;
    private readonly ClassNames classes;

    internal TemplateOutline(string key, MapNode blueprint, ClassNames classes)
    {
        Key = key;
        this.blueprint = blueprint;
        this.classes = classes;
    }

    public string Key { get; }

    /// <summary>The key of the template's picture, or null.</summary>
    public string? Picture =>
        Text<Drawing.Sprite>(blueprint, "picture") ?? (blueprint["#Main"] is MapNode main ? Text<Drawing.Sprite>(main, "picture") : null);

    /// <summary>Whether the root has a component of this type.</summary>
    public bool Has<T>() => Values<T>(blueprint) is not null;

    /// <summary>Returns a string that content sets on a component of the root, or null.</summary>
    public string? Text<T>(string field) => Text<T>(blueprint, field);

    /// <summary>Returns a list of strings that content sets on a component of the root, or an empty list.</summary>
    public IReadOnlyList<string> Texts<T>(string field) =>
        Values<T>(blueprint)?[field] is ListNode { Items: var items }
            ? [.. items.OfType<ValueNode>().Select(item => item.Text).OfType<string>()]
            : [];

    private string? Text<T>(MapNode thing, string field) =>
        (Values<T>(thing)?[field] as ValueNode)?.Text is var text && text == TemplateMerger.TemplateKey ? Key : text;

    private MapNode? Values<T>(MapNode thing)
    {
        foreach (var (name, node) in thing.Entries)
            if (char.IsUpper(name[0]) && node is MapNode values && classes.Find(name, out _) is { } type && type.IsAssignableTo(typeof(T)))
                return values;
        return null;
    }
}
