/*
 * Merges layered texts into one tree, then turns it into bodies with limbs, garments and poses,
 * and those into figures. Bodies are read before characters, because a figure copies the limbs of
 * a body; within a body, limbs come before poses, which refer to them by number. Faults in the
 * content are thrown as ContentException and caught by the nearest Attempt, which reports them and
 * drops the item being read. Joints and pivots stay in picture units with y downwards, while
 * shifts in poses are converted.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using static Engine.Content.PlainValues;

namespace Engine.Animation;

/// <summary>Makes the rig out of its texts, which count y downwards, angles with the clock, and everything in picture units. Animation files lay more poses over it.</summary>
internal sealed class RigReader(Action<Origin, string> report)
{
    /// <summary>In file names it stands for the doll that a picture belongs to.</summary>
    private const string Owner = "WHO/";
    /// <summary>
    /// Serves both as the only word in a seat limb's wardrobe and as the word that the figure wears
    /// there; the two must match.
    /// </summary>
    private const string SeatWord = "own";

    /// <summary>Between the orders of any two limbs there is room for something that is held.</summary>
    private const int OrdersPerLimb = 2;
    /// <summary>
    /// Already on the doubled scale: 79 lies between limbs written with the orders 39 and 40, which
    /// become 78 and 80.
    /// </summary>
    private const int OrderOfHeld = 79;

    private static readonly string[] EveryBody = ["neck", "head", "arm_left", "arm_right"];
    /// <summary>
    /// One instance is shared by the main limb and the hands of all bodies, so nothing may be added
    /// to it.
    /// </summary>
    private static readonly Dictionary<string, Garment?> Nothing = [];

    /// <param name="texts">The first one counts most.</param>
    public Rig Read(IEnumerable<MapNode> texts)
    {
        // Reversed, so that the first text is laid last and wins.
        var rig = texts.Reverse().Aggregate(MapNode.Empty(default), static (below, above) => LayText(below, above));
        var bodies = new Dictionary<string, Body>();
        var figures = new Dictionary<string, Figure>();
        // The common poses are read anew for each body, since the same limb name can have another
        // number there.
        foreach (var (name, body) in Maps(rig["bodies"])) Attempt(() => bodies[name] = ReadBody(body, Maps(rig["poses"])));
        foreach (var (name, figure) in Maps(rig["characters"])) Attempt(() => figures[name] = ReadFigure(name, figure, bodies, rig));
        return new Rig(figures);
    }

    /// <summary>Poses are replaced as a whole, those of all and those of one body.</summary>
    private static MapNode LayText(MapNode below, MapNode above) =>
        above.Entries.Aggregate(below, static (rig, entry) => Lay(rig, MapNode.Empty(default).With(entry.Key, entry.Value), entry.Key == "bodies" ? 3 : 1));

    /// <summary>Lays maps over one another down to a level; what lies deeper is replaced as a whole.</summary>
    private static MapNode Lay(MapNode below, MapNode above, int levels)
    {
        // Works on a copy, so the lower map stays as it is. With 3 levels from the root, "bodies",
        // a body and its "poses" are merged, but a single pose is replaced; with 1 level, that
        // already holds for the entries of a top-level map.
        var entries = new OrderedDictionary<string, Node>(below.Entries);
        foreach (var (key, value) in above.Entries)
            entries[key] = levels > 0 && value is MapNode more && below[key] is MapNode present ? Lay(present, more, levels - 1) : value;
        return new MapNode(above.Origin, entries);
    }

    private Body ReadBody(MapNode text, IEnumerable<(string Name, MapNode Text)> commonPoses)
    {
        var body = new Body(ReadLimbs(text["parts"]))
        {
            Wear = Words(text["wear"]),
            Outfits = Maps(text["outfits"]).ToDictionary(static outfit => outfit.Name, static IReadOnlyDictionary<string, string?> (outfit) => Words(outfit.Text)),
        };
        var poses = new Dictionary<string, Pose>();
        // A body's own poses come second and replace common ones of the same name. If such a pose
        // can't be read, the common one stays, because the assignment is never reached.
        foreach (var (name, pose) in commonPoses.Concat(Maps(text["poses"]))) Attempt(() => poses[name] = ReadPose(pose, body));
        body.Poses = poses;
        return body;
    }

    private List<Limb> ReadLimbs(Node? text)
    {
        // A limb's place in this list is its number, by which children and poses refer to it. The
        // main limb must stay at 0, the parent of limbs that name none.
        var limbs = new List<Limb> { new("Main", -1, default, 0, Tint.None, Nothing) };
        var waiting = Maps(text).ToList();
        // Gives -1 while the named parent hasn't been read, which keeps the limb waiting.
        int Parent(MapNode limb) => limb["parent"] is ValueNode { Text: { } name } ? limbs.FindIndex(other => other.Name == name) : 0;
        // Takes limbs in any written order, but adds each one only after its parent. It ends when
        // the rest wait for a parent that is unknown, failed to load or hangs on them in a circle.
        while (waiting.FindIndex(limb => Parent(limb.Text) >= 0) is >= 0 and var next)
        {
            var (name, limb) = waiting[next];
            // Removed before it is read, so that a faulty limb is reported once and not picked
            // again for ever.
            waiting.RemoveAt(next);
            Attempt(() => limbs.Add(ReadLimb(name, limb, Parent(limb))));
        }
        foreach (var (name, limb) in waiting) report(limb.Origin, $"{name} hangs on nothing");
        // This fault isn't caught here: it costs the whole body, not just a limb.
        foreach (var needed in EveryBody)
            if (!limbs.Exists(limb => limb.Name == needed)) throw new ContentException(text?.Origin ?? default, $"A body needs a limb \"{needed}\"");
        foreach (var side in new[] { "left", "right" })
            limbs.Add(new Limb($"hand_{side}", limbs.FindIndex(limb => limb.Name == $"arm_{side}"), default, OrderOfHeld, Tint.None, Nothing));
        return limbs;
    }

    private Limb ReadLimb(string name, MapNode text, int parent)
    {
        // A height above ground replaces the joint: 120 becomes (0, -120), as y counts downwards.
        var joint = text["above_ground"] is { } height ? new Vector2(0, -Float(height)) : Point(Needed(text, "joint"));
        var garments = new Dictionary<string, Garment?>();
        // A word without a map stays in the wardrobe with null as its garment.
        foreach (var (word, picture) in (text["pictures"] as MapNode ?? throw Wrong(Needed(text, "pictures"), "a map of pictures")).Entries)
            Attempt(() => garments[word] = picture is MapNode garment ? ReadGarment(garment) : null);
        // Fractions are cut off after doubling: an order of 2.5 gives 5, and so does 2.7.
        return new Limb(name, parent, joint, (int)(Float(Needed(text, "order")) * OrdersPerLimb), TintOf(text["tint"]) ?? Tint.None, garments)
        {
            Grip = text["grip"] is { } grip ? Point(grip) : default,
        };
    }

    private static Garment ReadGarment(MapNode text) => new(Picture(Needed(text, "file")), Point(Needed(text, "pivot")))
    {
        // Stays null if not written, as do tint and grip, so that a garment without its own value
        // can be told from one with 0.
        Order = text["order"] is { } order ? (int)(Float(order) * OrdersPerLimb) : null,
        Tint = TintOf(text["tint"]),
        Joints = text["joints"] is MapNode joints ? joints.Entries.ToDictionary(static joint => joint.Key, static joint => Point(joint.Value)) : [],
        Grip = text["grip"] is { } grip ? Point(grip) : null,
        Bite = text["bite"] is { } bite ? -Float(bite) : 0,
        Versions = text["version"] is MapNode versions ? [.. versions.Entries.Select(static limb => (limb.Key, Text(limb.Value)))] : [],
    };

    private static Pose ReadPose(MapNode text, Body body)
    {
        // An entry counts once for each limb that Sides returns for its name; a missing map gives
        // nothing.
        IEnumerable<(int Limb, Node Value)> Each(string key) =>
            ((text[key] as MapNode)?.Entries ?? MapNode.Empty(default).Entries).SelectMany(entry => body.Sides(entry.Key).Select(limb => (limb, entry.Value)));
        // Clockwise angles change their sign: 30 becomes a turn of -30.
        var moves = Each("angles").Select(static angle => (angle.Limb, Channel.Turn, new Vector2(-Float(angle.Value), 0)))
            .Concat(Each("shifts").Select(static shift => (shift.Limb, Channel.Move, Up(Point(shift.Value)))));
        // The seat comes to lie on the doll's own point.
        if (text["seat_height"] is { } height) moves = moves.Append((0, Channel.Move, Up(new Vector2(0, Float(height)))));
        // The sequences are evaluated only here, so a bad number surfaces now and drops the whole
        // pose.
        return new Pose
        {
            Moves = [.. moves],
            Pictures = [.. Each("pictures").Select(static picture => (picture.Limb, (picture.Value as ValueNode)?.Text))],
            Versions = [.. Each("version").Select(static version => (version.Limb, Text(version.Value)))],
            Like = [.. Each("like").Select(like => (like.Limb, body.IndexOf(Text(like.Value)))).Where(static like => like.Item2 >= 0)],
        };
    }

    private static Figure ReadFigure(string name, MapNode text, Dictionary<string, Body> bodies, MapNode rig)
    {
        var body = bodies.GetValueOrDefault(Text(Needed(text, "body"))) ?? throw new ContentException(text.Origin, $"{name} has a body that the rig doesn't know");
        // With "head", the lender's name goes into the file names of all garments, not only those
        // of the head.
        var owner = text["head"] is { } lender ? Text(lender) : name;
        // Copies the limbs, since several figures may share one body.
        var limbs = body.Limbs.Select(limb => limb with { Garments = limb.Garments.ToDictionary(static entry => entry.Key, entry => Own(entry.Value, owner)) }).ToList();
        var wear = Words(text["wear"]);
        float? rise = null;
        if (text["seat"] is { } seatName)
        {
            var seat = (rig["seats"] as MapNode)?[Text(seatName)] as MapNode ?? throw new ContentException(seatName.Origin, $"There is no seat {seatName.Describe()}");
            var ground = Point(Needed(seat, "ground"));
            // Positive if the feet are above the ground: with y at 310 and 250 it is 0.6.
            rise = (ground.Y - Point(Needed(seat, "feet")).Y) / 100;
            // Seat limbs go to the end, so the numbers that poses use stay valid. Their orders
            // become -2 and 198.
            foreach (var (side, order) in new[] { ("back", -1), ("front", 99) })
            {
                var garment = new Garment(Picture(Needed(seat, side)), ground);
                limbs.Add(new Limb($"seat_{side}", 0, default, order * OrdersPerLimb, Tint.None, new Dictionary<string, Garment?> { [SeatWord] = garment }));
                wear[$"seat_{side}"] = SeatWord;
            }
        }
        return new Figure(body.With(limbs), ColorOf(text, "skin"), ColorOf(text, "hair"), Text(Needed(text, "outfit")), wear, rise);
    }

    private static Garment? Own(Garment? garment, string name) =>
        garment is null ? null : garment with { Key = new ValueNode(garment.Key.Origin, garment.Key.Text!.Replace(Owner, $"{name}/")) };

    /// <summary>
    /// Drops the extension: "WHO/head.png" becomes "people/WHO/head", in which Own later puts the
    /// owner's name.
    /// </summary>
    private static ValueNode Picture(Node file) => new(file.Origin, $"people/{Path.ChangeExtension(Text(file), null)}");

    private static Tint? TintOf(Node? text) => text is null ? null : Text(text) == "skin" ? Tint.Skin : Tint.Hair;

    private static Color ColorOf(MapNode text, string key) =>
        Color.TryParse(Text(Needed(text, key)), out var color) ? color : throw new ContentException(text[key]!.Origin, $"{text[key]!.Describe()} is no colour");

    private static Vector2 Point(Node text) => new(Numbers(text, 2));

    /// <summary>
    /// Turns y upwards and makes 100 picture units one: (50, 20) becomes (0.5, -0.2).
    /// </summary>
    private static Vector2 Up(Vector2 picture) => new Vector2(picture.X, -picture.Y) / 100;

    /// <summary>What limbs wear, by the words of the wardrobe.</summary>
    private static Dictionary<string, string?> Words(Node? text) => (text as MapNode)?.Entries.ToDictionary(static entry => entry.Key, static entry => (entry.Value as ValueNode)?.Text) ?? [];

    private static Node Needed(MapNode text, string key) => text[key] ?? throw new ContentException(text.Origin, $"Here a \"{key}\" is missing");

    /// <summary>
    /// Skips entries that aren't maps without a report; null gives an empty sequence.
    /// </summary>
    private static IEnumerable<(string Name, MapNode Text)> Maps(Node? text)
    {
        foreach (var (name, node) in (text as MapNode ?? MapNode.Empty(default)).Entries)
            if (node is MapNode map) yield return (name, map);
    }

    private void Attempt(Action step)
    {
        // Other exceptions pass through and end the reading.
        try { step(); }
        catch (ContentException fault) { report(fault.Origin, fault.Problem); }
    }
}
