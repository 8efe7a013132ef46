/*
 * Turns the map of one controller into states whose clips are read and whose transitions point at
 * each other. Read goes over the text twice: ReadState first builds each state on its own, and
 * only then are the names in "next", "then" and "any" looked up among the finished states. A fault
 * that leaves the rest usable goes straight to the report and reading goes on. A graver one is
 * thrown as a ContentException, which TryRead catches, so that it costs one channel or one state
 * but not the controller.
 */
using System.Numerics;
using Engine.Content;
using Engine.Dolls;
using static Engine.Content.PlainValues;

namespace Engine.Animation;

/// <summary>Reads a controller from its text. Faults are reported, and the faulty parts left out.</summary>
internal sealed class ControllerReader(string name, Rig rig, Action<Origin, string> report)
{
    private const float DefaultFade = 0.2f;
    private const float Tolerance = 1e-4f;
    private const float MinTime = 0.01f;
    private const string PictureKey = "picture";

    /// <summary>
    /// Serves only to find unknown words. A new key has to be added here too, or it is reported
    /// even though it is read.
    /// </summary>
    private static readonly string[] StateKeys = ["time", "loop", "then", "next", "fade", "pose", "wear", "calls", "to"];

    /// <summary>
    /// Ordered, because the first state is the start. A state that failed to read is missing here,
    /// so transitions to it are reported, and the next one moves up if it was the first.
    /// </summary>
    private readonly OrderedDictionary<string, State> states = [];

    public Controller? Read(MapNode text)
    {
        foreach (var (key, node) in text.Entries)
        {
            if (key is [>= 'A' and <= 'Z', ..] && node is MapNode state) TryRead(() => states[key] = ReadState(key, state));
            else if (key != "any")
            {
                report(node.Origin,
                    $"{name}: a controller can't have a \"{key}\"; a state is a map, and its name begins with a capital letter");
            }
        }
        if (states.Count == 0)
        {
            report(text.Origin, $"{name} has no states");
            return null;
        }
        // Needs all states to be present, since a state may lead to itself or to one further down
        // in the text.
        foreach (var (key, state) in states)
        {
            // The cast holds, because only entries that are maps got into the states.
            var stateText = (MapNode)text[key]!;
            state.Transitions = ReadTransitions(stateText["next"]);
            if (stateText["then"] is { } then) state.Then = FindStates(then) ?? [];
        }
        return new Controller(name, [.. states.Values], ReadTransitions(text["any"]));
    }

    private State ReadState(string key, MapNode text)
    {
        foreach (var (word, node) in text.Entries)
            if (!word.StartsWith('#') && !StateKeys.Contains(word)) report(node.Origin, $"{name}.{key}: a state can't have a \"{word}\"");
        var (length, maxLength) = ReadTime(text);
        // A downloaded pack must not hang the game with rounds that take no time.
        if (length is not (0 or >= MinTime) || maxLength < length)
        {
            throw new ContentException((text["time"] ?? text).Origin,
                $"{name}.{key} needs a \"time\" of at least {MinTime} seconds; a range begins with the shorter one");
        }
        if (length == 0 && (text["then"] ?? text["loop"]) is { } dependent)
            report(dependent.Origin, $"{name}.{key} needs a \"time\", because it loops or leads to another state");
        // A number is cut to a whole one: 2.7 gives 2 rounds, and 0.5 gives 0, the same as no
        // loop.
        var rounds = text["loop"] switch
        {
            null or ValueNode { Value: false } => 0,
            ValueNode { Value: true } => State.Forever,
            var number => (int)ReadFloat(number)
        };
        // Read ahead of the state, because whether it comes to rest depends on its tracks.
        var tracks = ReadTracks(text, length, rounds > 0);
        return new State(key)
        {
            Length = length,
            MaxLength = maxLength,
            Rounds = rounds,
            FadeDuration = text["fade"] is { } fade ? ReadFloat(fade) : DefaultFade,
            Poses = ReadPoses(text["pose"]),
            Wear = ReadWear(text["wear"]),
            Pictures = ReadPictures(text),
            Calls = [.. Keys(text["calls"], 2).Select(item => new ClipCall(ReadFloat(item[0]), item[1]))],
            Tracks = tracks,
            Goal = text["to"] is { } to ? ReadText(to).TrimStart('#') : null,
            ComesToRest = rounds == 0 && text["then"] is null && tracks.All(IsIndependent),
        };
    }

    /// <summary>Whether a track depends on nothing around its part: neither on sizes, nor on speeds, nor on other parts.</summary>
    private static bool IsIndependent(Track track) =>
        track.Channel is Channel.Move or Channel.Turn or Channel.Scale or Channel.About or Channel.Alpha or Channel.Keep;

    /// <summary>Reads how long a state lasts at least and at most. If no time is given, it lasts until the last key.</summary>
    private static (float Length, float MaxLength) ReadTime(MapNode text)
    {
        if (text["time"] is ListNode range) return (ReadNumbers(range, 2)[0], ReadNumbers(range, 2)[1]);
        if (text["time"] is { } time) return (ReadFloat(time), ReadFloat(time));
        // Gathers the lists directly in the state, such as poses and calls, and those of the
        // channels in its parts.
        var lists = text.Entries
            .SelectMany(static entry => entry.Value is MapNode tracks && entry.Key.StartsWith('#') ? tracks.Entries.Values : [entry.Value])
            .OfType<ListNode>();
        // Only items that are lists themselves have a time; the numbers of a plain value or the
        // names of states count as 0. Poses up to 0.4 and a turn up to 0.6 give 0.6, and a state
        // without lists gives 0.
        var last = lists.SelectMany(static list => list.Items)
            .Select(static key => key is ListNode { Items: [var time, ..] } ? ReadFloat(time) : 0)
            .DefaultIfEmpty().Max();
        return (last, last);
    }

    private Dictionary<string, State[]> ReadTransitions(Node? text)
    {
        var transitions = new Dictionary<string, State[]>();
        // A trigger whose targets are all unknown is left out, so the transitions for any state
        // still apply to it. One that leads to null is kept with no targets, which hides them.
        foreach (var (trigger, to) in (text as MapNode ?? MapNode.Empty(default)).Entries)
            if (FindStates(to) is { } found) transitions[trigger] = found;
        return transitions;
    }

    /// <summary>Returns one or several states, or none for a null in the text. Null if no state has such a name.</summary>
    private State[]? FindStates(Node text)
    {
        if (text is ValueNode { Value: null }) return [];
        var found = new List<State>();
        foreach (var node in text is ListNode list ? list.Items : [text])
        {
            if (node is ValueNode { Text: { } key } && states.TryGetValue(key, out var state)) found.Add(state);
            else report(node.Origin, $"{name} has no state {node.Describe()}");
        }
        return found.Count > 0 ? [.. found] : null;
    }

    private Track[] ReadTracks(MapNode text, float length, bool loops)
    {
        var tracks = new List<Track>();
        foreach (var (part, node) in text.Entries)
        {
            if (!part.StartsWith('#')) continue;
            // Thrown outside TryRead, so this costs the whole state, whereas a bad curve below
            // costs just its channel.
            var channels = node as MapNode ?? throw CreateMismatchException(node, "a map of channels");
            foreach (var (channelName, keys) in channels.Entries)
            {
                if (channelName == PictureKey) continue;
                // The first letter is tested because TryParse would also accept a number such as
                // "3" as a channel.
                if (channelName is [>= 'a' and <= 'z', ..] && Enum.TryParse<Channel>(channelName, true, out var channel))
                    TryRead(() => tracks.Add(new Track(part[1..], channel, ReadCurve(channel, keys, length, loops))));
                else report(keys.Origin, $"{name}: there is no channel \"{channelName}\"");
            }
        }
        return [.. tracks];
    }

    private Curve ReadCurve(Channel channel, Node text, float length, bool loops)
    {
        // The first item decides: [10, 5] is one value that holds from time 0, while [[0, 10], [1,
        // 20]] is a list of two keys.
        if (text is not ListNode { Items: [ListNode, ..] })
            return new Curve([new CurveKey(0, ReadValue(channel, text, text is ListNode values ? values.Items : [text]))]);
        var keys = new List<CurveKey>();
        foreach (var item in ((ListNode)text).Items)
        {
            if (item is not ListNode { Items: [var first, _, ..] and var key })
                throw CreateMismatchException(item, "a list of a time and a value");
            var time = ReadFloat(first);
            if (keys.Count > 0 && time <= keys[^1].Time)
                throw new ContentException(item.Origin, $"{name}: this key must be later than the one before it");
            // Smooth stands for "no word given", and the next line relies on it to leave the word
            // out of the numbers: [0.5, 10, 20] takes 3 - 1 entries and [0.5, 10, 20, "step"]
            // takes 4 - 2, both 10 and 20. ReadEase must therefore never return Smooth.
            var ease = key[^1] is ValueNode { Text: { } word } ? ReadEase(key[^1], word) : Ease.Smooth;
            keys.Add(new CurveKey(time, ReadValue(channel, item, [.. key.Skip(1).Take(key.Count - (ease == Ease.Smooth ? 1 : 2))]), ease));
        }
        if (keys[^1].Time > length + Tolerance) report(text.Origin, $"{name}: the last key is later than the end of the clip");
        // Compared only if the keys span the whole round, where differing ends would show as a
        // jump. In a round of 1 second, keys from 0 to 0.8 may end on another value.
        if (loops && keys[^1].Time - keys[0].Time > length - Tolerance && keys[^1].Value != keys[0].Value)
            report(text.Origin, $"{name}: the first and the last value of this loop differ");
        return new Curve(keys, loops ? length : 0);
    }

    private static Ease ReadEase(Node node, string word) =>
        word switch { "sharp" => Ease.Sharp, "step" => Ease.Step, _ => throw CreateMismatchException(node, "\"sharp\" or \"step\"") };

    /// <summary>Reads a value. Angles are clockwise in clips and anticlockwise in the engine.</summary>
    private static Vector2 ReadValue(Channel channel, Node key, IReadOnlyList<Node> numbers)
    {
        // Happens for an empty list, and for a key with nothing but a time and an ease.
        if (numbers.Count == 0) throw CreateMismatchException(key, "a value");
        var value = new Vector2(ReadFloat(numbers[0]), numbers.Count > 1 ? ReadFloat(numbers[1]) : 0);
        return channel is Channel.Turn or Channel.Trail ? value with { X = -value.X } : value;
    }

    private PoseKey[] ReadPoses(Node? text)
    {
        // A lone name, or null, becomes a single key at time 0. Without a "pose" there are no keys
        // at all.
        PoseKey[] poses = text is ValueNode
            ? [new PoseKey(0, ReadOptionalText(text))]
            : [.. Keys(text, 2).Select(static key => new PoseKey(ReadFloat(key[0]), ReadOptionalText(key[1])))];
        // An unknown pose is reported, but its key stays.
        foreach (var key in poses)
            if (key.Pose is not null && !rig.HasPose(key.Pose)) report(text!.Origin, $"{name}: the rig has no pose \"{key.Pose}\"");
        return poses;
    }

    private WearTrack[] ReadWear(Node? text)
    {
        foreach (var key in Keys(text, 3))
            if (ReadOptionalText(key[2]) is { } garment && !rig.HasGarment(ReadText(key[1]), garment))
                report(key[2].Origin, $"{name}: no doll has a garment \"{garment}\" for {ReadText(key[1])}");
        // Makes one track per limb, with its keys in the order of the text. Keys for torso, head
        // and torso again give a torso track of two keys and a head track of one.
        return [.. Keys(text, 3)
            .GroupBy(static key => ReadText(key[1]), static key => new WearKey(ReadFloat(key[0]), ReadOptionalText(key[2])))
            .Select(static keys => new WearTrack(keys.Key, [.. keys]))];
    }

    private static PictureTrack[] ReadPictures(MapNode text)
    {
        static ValueNode? Key(Node node) =>
            node is ValueNode { Value: null } ? null : node as ValueNode ?? throw CreateMismatchException(node, "the key of a picture");
        // Parts that aren't maps need no report here, because ReadTracks has already thrown for
        // them.
        return [.. from part in text.Entries
            where part.Key.StartsWith('#')
            let pictures = (part.Value as MapNode)?[PictureKey]
            where pictures is not null
            select new PictureTrack(part.Key[1..],
                pictures is ListNode
                    ? [.. Keys(pictures, 2).Select(static key => (ReadFloat(key[0]), Key(key[1])))]
                    : [(0, Key(pictures))])];
    }

    /// <summary>Returns the keys of a list. Throws if one of them doesn't have the given number of entries.</summary>
    private static IEnumerable<IReadOnlyList<Node>> Keys(Node? text, int entries)
    {
        // Runs only as the result is enumerated, so a bad key throws in the caller's loop, after
        // the keys before it were handed out. A text that is absent or no list yields nothing.
        foreach (var node in (text as ListNode)?.Items ?? [])
        {
            if (node is not ListNode { Items: var key } || key.Count != entries)
                throw CreateMismatchException(node, $"a list of {entries} values");
            yield return key;
        }
    }

    /// <summary>Reads a text that may be null.</summary>
    private static string? ReadOptionalText(Node node) => node is ValueNode { Value: null } ? null : ReadText(node);

    private void TryRead(Action step)
    {
        // Each step stores its result last, so one that throws leaves nothing half read behind.
        // Other exceptions pass through.
        try { step(); }
        catch (ContentException fault) { report(fault.Origin, fault.Problem); }
    }
}
