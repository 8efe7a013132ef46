using System.Text;
using Engine.Content;
using Engine.Dolls;

namespace Engine.Animation;

/// <summary>The animations from content: all controllers by name, and the rig of the paper dolls. Can be used from any thread.</summary>
public static class AnimationLibrary
{
    private static readonly Lock gate = new();
    private static readonly Dictionary<string, MapNode> sources = [];
    private static readonly Dictionary<string, Controller?> controllers = [];
    private static readonly List<MapNode> rigTexts = [];
    private static Rig? rig;

    /// <summary>Receives the faults found in animation files and where they are. By default they are logged.</summary>
    public static Action<Origin, string> Report { get; set; } = static (origin, problem) => Log.Error($"{origin}: {problem}");

    /// <summary>The names of all controllers.</summary>
    public static IReadOnlyCollection<string> Names
    {
        get
        {
            lock (gate) return [.. sources.Keys];
        }
    }

    internal static Rig Rig
    {
        get
        {
            lock (gate) return rig ??= new RigReader(Report).Read(rigTexts);
        }
    }

    /// <summary>
    /// Adds an animation file. Its controllers may extend those of other files, which can be added in any order.
    /// If two controllers have the same name, the one added first is used.
    /// </summary>
    /// <param name="file">The file's name in messages.</param>
    public static void Add(string file, string text)
    {
        lock (gate)
        {
            foreach (var (name, node) in Read(file, text).Entries)
            {
                if (name is "poses" or "bodies") AddRig(MapNode.Empty(node.Origin).With(name, node));
                else if (node is MapNode controller) sources.TryAdd(name, controller);
                else Report(node.Origin, $"{name} must be a map of states, not {node.Describe()}");
            }
        }
    }

    /// <summary>
    /// Adds a file that defines or extends the rig of the paper dolls. If two poses have the same name, the one added first is used,
    /// even if it comes from an animation file.
    /// </summary>
    public static void AddRig(string file, string text)
    {
        lock (gate) AddRig(Read(file, text));
    }

    /// <summary>Returns the controller of a name, or null if there is none.</summary>
    public static Controller? Find(string name)
    {
        lock (gate)
        {
            if (controllers.TryGetValue(name, out var known)) return known;
            if (!sources.ContainsKey(name)) return null;
            return controllers[name] = new ControllerReader(name, Rig, Report).Read(ReadMerged(name, []));
        }
    }

    /// <summary>Removes all files, so that content can be read again.</summary>
    public static void Clear()
    {
        lock (gate)
        {
            sources.Clear();
            controllers.Clear();
            rigTexts.Clear();
            rig = null;
        }
    }

    private static MapNode Read(string file, string text) => NodeReader.ReadEntries(file, Encoding.UTF8.GetBytes(text), Report);

    private static void AddRig(MapNode text)
    {
        rigTexts.Add(text);
        rig = null;
    }

    /// <summary>Returns the text of a controller, merged with those that it extends.</summary>
    /// <param name="extending">The controllers that extend this one, which it can't extend itself.</param>
    private static MapNode ReadMerged(string name, HashSet<string> extending)
    {
        var text = sources[name];
        if (text["extends"] is not { } extends) return text;
        extending.Add(name);
        if (extends is ValueNode { Text: { } baseName } && sources.ContainsKey(baseName) && !extending.Contains(baseName))
            return Merge(ReadMerged(baseName, extending), text, false);
        Report(extends.Origin, $"{name} can't extend {extends.Describe()}");
        return text;
    }

    /// <summary>Merges maps key by key. A null removes a key, except among triggers, where it gives the trigger no effect.</summary>
    private static MapNode Merge(MapNode below, MapNode above, bool areTriggers)
    {
        var entries = new OrderedDictionary<string, Node>(below.Entries);
        foreach (var (key, value) in above.Entries)
        {
            if (key == "extends") continue;
            if (value is ValueNode { Value: null } && !areTriggers) entries.Remove(key);
            else if (key.EndsWith('+') && value is ListNode list)
                entries[key[..^1]] = below[key[..^1]] is ListNode before ? before with { Items = [.. before.Items, .. list.Items] } : list;
            else if (value is MapNode more && below[key] is MapNode present) entries[key] = Merge(present, more, key is "any" or "next");
            else entries[key] = value;
        }
        return new MapNode(above.Origin, entries);
    }
}
