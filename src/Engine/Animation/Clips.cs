using System.Text;
using Engine.Content;
using Engine.Dolls;

namespace Engine.Animation;

/// <summary>All that content says about movement: the controllers by name, and the rig of the paper dolls. Any thread may ask.</summary>
public static class Clips
{
    private static readonly Lock gate = new();
    private static readonly Dictionary<string, MapNode> texts = [];
    private static readonly Dictionary<string, Controller?> controllers = [];
    private static readonly List<MapNode> rigTexts = [];
    private static Rig? rig;

    /// <summary>Hears what is wrong, and where; by default the log does.</summary>
    public static Action<Origin, string> Report { get; set; } = static (origin, problem) => Log.Error($"{origin}: {problem}");

    /// <summary>The names of all controllers.</summary>
    public static IReadOnlyCollection<string> Names
    {
        get
        {
            lock (gate) return [.. texts.Keys];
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
    /// Takes in an animation file. Its controllers may extend those of others, in whatever order the files come;
    /// of two with the same name the first counts.
    /// </summary>
    /// <param name="file">Named in messages.</param>
    public static void Add(string file, string text)
    {
        lock (gate)
        {
            foreach (var (name, node) in Read(file, text).Entries)
            {
                if (name is "poses" or "bodies") AddRig(MapNode.Empty(node.Origin).With(name, node));
                else if (node is MapNode controller) texts.TryAdd(name, controller);
                else Report(node.Origin, $"{name} must be a map of states, not {node.Describe()}");
            }
        }
    }

    /// <summary>Takes in the rig of the paper dolls, or more for it. Of two poses with the same name the first counts, those of animation files too.</summary>
    public static void AddRig(string file, string text)
    {
        lock (gate) AddRig(Read(file, text));
    }

    /// <summary>The controller of a name; null if there is none.</summary>
    public static Controller? Find(string name)
    {
        lock (gate)
        {
            if (controllers.TryGetValue(name, out var known)) return known;
            return texts.ContainsKey(name) ? controllers[name] = new ControllerReader(name, Rig, Report).Read(Whole(name, [])) : null;
        }
    }

    /// <summary>Forgets all files, so that content can be read anew.</summary>
    public static void Clear()
    {
        lock (gate)
        {
            texts.Clear();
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

    /// <summary>A controller with all that it extends.</summary>
    private static MapNode Whole(string name, HashSet<string> above)
    {
        var text = texts[name];
        if (text["extends"] is not { } extends) return text;
        above.Add(name);
        if (extends is ValueNode { Text: { } below } && texts.ContainsKey(below) && !above.Contains(below)) return Lay(Whole(below, above), text, false);
        Report(extends.Origin, $"{name} can't extend {extends.Describe()}");
        return text;
    }

    /// <summary>Maps merge key by key, and null removes. For a trigger, null is something of its own: it uses the trigger up.</summary>
    private static MapNode Lay(MapNode below, MapNode above, bool areTriggers)
    {
        var entries = new OrderedDictionary<string, Node>(below.Entries);
        foreach (var (key, value) in above.Entries)
        {
            if (key == "extends") continue;
            if (value is ValueNode { Value: null } && !areTriggers) entries.Remove(key);
            else if (key.EndsWith('+') && value is ListNode list) entries[key[..^1]] = below[key[..^1]] is ListNode before ? before with { Items = [.. before.Items, .. list.Items] } : list;
            else entries[key] = value is MapNode more && below[key] is MapNode present ? Lay(present, more, key is "any" or "next") : value;
        }
        return new MapNode(above.Origin, entries);
    }
}
