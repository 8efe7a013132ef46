using Engine.Drawing;
using Engine.Interface;

namespace Engine.Content;

/// <summary>Merges objects with the templates that they extend. The result has no "extends" left.</summary>
internal sealed class TemplateMerger(Catalogue catalogue, ClassNames components, ContentErrors errors)
{
    /// <summary>The entry of a child that stores the key of the template it extends.</summary>
    public const string TemplateKey = "$key";

    // Far more than content needs. Without a limit, a damaged pack could overflow the stack.
    private const int MaxDepth = 50;

    private static readonly string SpriteName = ClassNames.GetFullName(typeof(Sprite));
    private static readonly string ImageName = ClassNames.GetFullName(typeof(Image));

    private readonly Dictionary<(ContentFolder Folder, string Key), MapNode> mergedTemplates = [];
    private readonly HashSet<MapNode> extendedTemplates = new(ReferenceEqualityComparer.Instance);
    private readonly Stack<(ContentFolder Folder, string Key)> inProgress = [];

    /// <summary>Whether an object that was merged so far extends this template.</summary>
    public bool IsExtended(MapNode written) => extendedTemplates.Contains(written);

    /// <summary>Returns a template with everything that it inherits, or null if there is none.</summary>
    public MapNode? MergeTemplate(string key) => catalogue.FindTemplateFolder(key, null) is { } folder ? MergeTemplate(folder, key) : null;

    public MapNode MergeScene(ContentFolder folder, string name, MapNode written)
    {
        inProgress.Push((folder, name));
        try { return Resolve(MapNode.Empty(written.Origin), written, isChild: false); }
        finally { inProgress.Pop(); }
    }

    private MapNode MergeTemplate(ContentFolder folder, string key)
    {
        if (mergedTemplates.TryGetValue((folder, key), out var done)) return done;
        var written = folder.Templates[key];
        if (inProgress.Contains((folder, key)))
        {
            throw new ContentException(written.Origin,
                $"\"{key}\" extends or holds itself, by way of {string.Join(", ", inProgress.Reverse().Select(step => step.Key))}");
        }
        if (inProgress.Count >= MaxDepth)
            throw new ContentException(written.Origin, $"\"{key}\" is extended over more than {MaxDepth} levels");
        inProgress.Push((folder, key));
        try { return mergedTemplates[(folder, key)] = Resolve(MapNode.Empty(written.Origin), written, isChild: false); }
        finally { inProgress.Pop(); }
    }

    /// <summary>Merges an object into inherited entries: first the template that it extends, then its own entries.</summary>
    private MapNode Resolve(MapNode inherited, MapNode written, bool isChild)
    {
        if (written["extends"] is { } template) inherited = Merge(inherited, GetExtendedTemplate(template, isChild));
        return Merge(inherited, written);
    }

    private MapNode GetExtendedTemplate(Node reference, bool isChild)
    {
        var nothing = MapNode.Empty(reference.Origin);
        if (reference is not ValueNode { Text: { } key })
        {
            errors.Report(reference.Origin, $"\"extends\" takes the key of a template, not {reference.Describe()}");
            return nothing;
        }
        try
        {
            var folder = catalogue.FindTemplateFolder(key, inProgress.Peek().Folder)
                ?? throw new ContentException(reference.Origin, $"There is no template \"{key}\"");
            extendedTemplates.Add(folder.Templates[key]);
            var template = MergeTemplate(folder, key);
            return isChild && ContentFolder.IsPlaceable(key) ? template.With(TemplateKey, new ValueNode(reference.Origin, key)) : template;
        }
        catch (ContentException fault)
        {
            errors.Report(fault);
            return nothing;
        }
    }

    private MapNode Merge(MapNode inherited, MapNode written)
    {
        // Shared, not copied, since a template can occur a thousand times in another.
        if (inherited.Entries.Count == 0 && written.IsResolved) return written;
        var entries = new OrderedDictionary<string, Node>(inherited.Entries);
        foreach (var (key, value) in written.Entries)
        {
            if (key is "extends" or "") continue;
            if (key[0] == '#') PutChild(entries, key, value);
            else Put(entries, char.IsUpper(key[0]) ? GetFullComponentName(key) : key, value);
        }
        AssignPicture(entries);
        return new MapNode(written.Origin, entries) { IsResolved = true };
    }

    /// <summary>Returns the full class name, because content may write the same class with or without its namespace.</summary>
    private string GetFullComponentName(string key)
    {
        var (name, ending) = key[^1] == '+' ? (key[..^1], "+") : (key, "");
        return components.Find(name, out _) is { } type ? ClassNames.GetFullName(type) + ending : key;
    }

    private void PutChild(OrderedDictionary<string, Node> entries, string key, Node value)
    {
        var slash = key.IndexOf('/');
        var name = slash < 0 ? key : key[..slash];
        // #A/B means the child B of A.
        if (slash > 0) value = MapNode.Empty(value.Origin).With($"#{key[(slash + 1)..]}", value);
        if (value is MapNode child)
            entries[name] = Resolve(entries.GetValueOrDefault(name) as MapNode ?? MapNode.Empty(value.Origin), child, isChild: true);
        else if (value is not ValueNode { Value: null }) errors.Report(value.Origin, $"{key} must be a map, not {value.Describe()}");
        else Remove(entries, name, value.Origin);
    }

    private void Put(OrderedDictionary<string, Node> entries, string key, Node value)
    {
        if (value is ValueNode { Value: null }) Remove(entries, key, value.Origin);
        else if (key.EndsWith('+')) Append(entries, key[..^1], value);
        else if (value is MapNode map) entries[key] = MergeValues(entries.GetValueOrDefault(key) as MapNode, map);
        else entries[key] = value;
    }

    private MapNode MergeValues(MapNode? inherited, MapNode written)
    {
        var entries = inherited is null ? [] : new OrderedDictionary<string, Node>(inherited.Entries);
        foreach (var (key, value) in written.Entries) Put(entries, key, value);
        return new MapNode(written.Origin, entries);
    }

    private void Append(OrderedDictionary<string, Node> entries, string key, Node value)
    {
        if (value is not ListNode more) errors.Report(value.Origin, $"{key}+ takes a list, not {value.Describe()}");
        else if (!entries.TryGetValue(key, out var present)) entries[key] = more;
        else if (present is ListNode list) entries[key] = more with { Items = [.. list.Items, .. more.Items] };
        else errors.Report(value.Origin, $"{key} is no list that could be continued");
    }

    private void Remove(OrderedDictionary<string, Node> entries, string key, Origin origin)
    {
        if (!entries.Remove(key)) errors.Report(origin, $"There is no {key} here that could be removed");
    }

    /// <summary>Moves the entry "picture" of an object to its child Main, or else to its own Image or Sprite.</summary>
    private void AssignPicture(OrderedDictionary<string, Node> entries)
    {
        if (!entries.TryGetValue("picture", out var picture)) return;
        var pictureEntry = MapNode.Empty(picture.Origin).With("picture", picture);
        if (entries.GetValueOrDefault("#Main") is MapNode main) entries["#Main"] = Merge(main, pictureEntry);
        else if (entries.ContainsKey(ImageName)) Put(entries, ImageName, pictureEntry);
        else if (entries.ContainsKey(SpriteName)) Put(entries, SpriteName, pictureEntry);
        else return; // an object that extends this one may still add one of these
        entries.Remove("picture");
    }
}
