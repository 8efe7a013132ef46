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
        GetText<Drawing.Sprite>(blueprint, "picture")
            ?? (blueprint["#Main"] is MapNode main ? GetText<Drawing.Sprite>(main, "picture") : null);

    /// <summary>Whether the root has a component of this type.</summary>
    public bool Has<T>() => FindValues<T>(blueprint) is not null;

    /// <summary>Returns a string that content sets on a component of the root, or null.</summary>
    public string? GetText<T>(string field) => GetText<T>(blueprint, field);

    /// <summary>Returns a list of strings that content sets on a component of the root, or an empty list.</summary>
    public IReadOnlyList<string> GetTexts<T>(string field) =>
        FindValues<T>(blueprint)?[field] is ListNode { Items: var items }
            ? [.. items.OfType<ValueNode>().Select(item => item.Text).OfType<string>()]
            : [];

    private string? GetText<T>(MapNode thing, string field) =>
        (FindValues<T>(thing)?[field] as ValueNode)?.Text is var text && text == TemplateMerger.TemplateKey ? Key : text;

    private MapNode? FindValues<T>(MapNode thing)
    {
        foreach (var (name, node) in thing.Entries)
            if (char.IsUpper(name[0]) && node is MapNode values && classes.Find(name, out _) is { } type && type.IsAssignableTo(typeof(T)))
                return values;
        return null;
    }
}
