/*
 * Merges the rig texts into one map and turns it into the bodies and dolls of a Rig. Read is the
 * entry point: the texts are merged first, then bodies are read, and dolls last, because
 * ReadFigure looks its body up by name and makes its own copy of the limbs. Within a body, limbs
 * come before poses, since poses refer to limbs by index. Mistakes in content travel as
 * ContentException to the nearest TryRead, which reports them and drops only the step that it
 * wraps.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Drawing;
using static Engine.Content.PlainValues;

namespace Engine.Dolls;

/// <summary>
/// Reads the rig from its texts, in which y points down, angles are clockwise, and lengths are in picture units.
/// Animation files can add poses to it.
/// </summary>
internal sealed class RigReader(Action<Origin, string> report)
{
    /// <summary>The part of a file name that is replaced by the name of the doll to which the picture belongs.</summary>
    private const string FigurePlaceholder = "WHO/";
    /// <summary>
    /// Used both as the garment's key in the seat's limbs and as the value in the doll's wear. The
    /// two have to match, or the seat wouldn't be shown.
    /// </summary>
    private const string SeatGarment = "own";

    /// <summary>The distance between the orders of two limbs, which leaves room for a held object between them.</summary>
    private const int OrdersPerLimb = 2;

    private static readonly Dictionary<string, Garment?> NoGarments = [];

    /// <param name="texts">The first one takes precedence.</param>
    public Rig Read(IEnumerable<MapNode> texts)
    {
        // The order is reversed because each text overwrites the ones merged before it, so the
        // first text has to come last.
        var rig = texts.Reverse().Aggregate(MapNode.Empty(default), static (below, above) => MergeTexts(below, above));
        var bodies = new Dictionary<string, Body>();
        var figures = new Dictionary<string, Figure>();
        // A body that can't be read is left out, and each doll that needs it is then reported by
        // ReadFigure.
        foreach (var (name, body) in GetMaps(rig["bodies"])) TryRead(() => bodies[name] = ReadBody(body, rig));
        foreach (var (name, figure) in GetMaps(rig["characters"])) TryRead(() => figures[name] = ReadFigure(name, figure, bodies, rig));
        return new Rig(figures);
    }

    /// <summary>Merges two texts. Poses are replaced as a whole, both common ones and those of a single body.</summary>
    private static MapNode MergeTexts(MapNode below, MapNode above) =>
        above.Entries.Aggregate(below,
            static (rig, entry) => Merge(rig, MapNode.Empty(default).With(entry.Key, entry.Value), entry.Key == "bodies" ? 3 : 1));

    /// <summary>
    /// Merges maps down to a number of levels. Deeper maps are replaced as a whole, except for the pictures of a part: packs add clothes.
    /// </summary>
    private static MapNode Merge(MapNode below, MapNode above, int levels)
    {
        // A copy, so that the map below stays as it is. Replaced keys keep their place in the
        // order, and new ones go to the end.
        var entries = new OrderedDictionary<string, Node>(below.Entries);
        foreach (var (key, value) in above.Entries)
        {
            // With 3 levels, "bodies", one body and its "poses" are merged, and 0 is left, so a
            // pose is replaced whole. "parts" restarts at 2: a limb, then its "pictures" are
            // merged by name, and a single garment is replaced whole. A value that isn't a map
            // replaces even a map, and GetMaps later skips it, so a text can remove a body or pose
            // this way.
            entries[key] = levels > 0 && value is MapNode more && below[key] is MapNode present
                ? Merge(present, more, key == "parts" ? 2 : levels - 1)
                : value;
        }
        return new MapNode(above.Origin, entries);
    }

    private Body ReadBody(MapNode text, MapNode rig)
    {
        // The limbs have to be complete here, because the checks of outfits and the reading of
        // poses below look garments and limbs up in this body.
        var body = new Body(ReadLimbs(text["parts"], rig["parts"] as MapNode))
        {
            Wear = ReadGarmentNames(text["wear"]),
            Outfits = GetMaps(text["outfits"])
                .ToDictionary(
                    static outfit => outfit.Name,
                    static IReadOnlyDictionary<string, string?> (outfit) => ReadGarmentNames(outfit.Text)),
        };
        foreach (var (_, outfit) in GetMaps(text["outfits"])) CheckGarments(outfit, body);
        var poses = new Dictionary<string, Pose>();
        // Common poses come first, so that a body's own pose of the same name overwrites them. If
        // the own one can't be read, nothing is assigned and the common one stays.
        foreach (var (name, pose) in GetMaps(rig["poses"]).Concat(GetMaps(text["poses"])))
            TryRead(() => poses[name] = ReadPose(pose, body));
        body.Poses = poses;
        return body;
    }

    /// <param name="common">The properties that a limb has in all bodies.</param>
    private List<Limb> ReadLimbs(Node? text, MapNode? common)
    {
        // Main has index 0, which limbs without a "parent" get as their parent.
        var limbs = new List<Limb> { new("Main", -1, default, 0, null, NoGarments) };
        var unread = GetMaps(text)
            .Select(part => common?[part.Name] is MapNode known ? (part.Name, Text: Merge(known, part.Text, 0)) : part)
            .ToList();
        int FindParent(MapNode limb) => limb["parent"] is ValueNode { Text: { } name } ? limbs.FindIndex(other => other.Name == name) : 0;
        // Takes the first limb whose parent is already in the list, so that parents have lower
        // indices than their children; Figure.GetLimbPictures relies on this to place joints in
        // one pass. If the text lists hand, arm and trunk, each attached to the next, the result
        // is Main 0, trunk 1, arm 2, hand 3. SeatKeeper expects the trunk at index 1.
        while (unread.FindIndex(limb => FindParent(limb.Text) >= 0) is >= 0 and var index)
        {
            var (name, limb) = unread[index];
            // Removed before it is read, since a limb that fails would otherwise be found again
            // forever.
            unread.RemoveAt(index);
            TryRead(() => limbs.Add(ReadLimb(name, limb, FindParent(limb))));
        }
        // What remains has an unknown parent, is part of a circle, or hangs on a limb that
        // couldn't be read.
        foreach (var (name, limb) in unread)
            report(limb.Origin, $"{name} has a \"parent\" that doesn't exist, or that is attached to {name} itself");
        // Only the last holder needs a grip of its own, because it is the fallback when no picture
        // gives one. A grip at exactly 0, 0 counts as missing. Main has no holders, so text isn't
        // null when something is reported.
        foreach (var limb in limbs)
            if (limb.Holders is [.., var holder] && limbs.Find(other => other.Name == holder) is { Grip: { X: 0, Y: 0 } })
                report(text!.Origin, $"{holder} needs a \"grip\", because {limb.Name} is attached to it");
        return limbs;
    }

    private Limb ReadLimb(string name, MapNode text, int parent)
    {
        var holders = (text["on_grip_of"] as ListNode)?.Items ?? [];
        // A height wins over the other two and becomes negative, as y points down: 120 gives the
        // joint (0, -120). A limb on a grip needs no joint, and any other limb must have one.
        var joint = text["above_ground"] is { } height ? new Vector2(0, -ReadFloat(height))
            : holders.Count > 0 ? default
            : Point(GetRequired(text, "joint"));
        var garments = new Dictionary<string, Garment?>();
        var pictures = text["pictures"] as MapNode ?? throw CreateMismatchException(GetRequired(text, "pictures"), "a map of pictures");
        // An entry that isn't a map becomes null, a garment that shows nothing. One that can't be
        // read is left out, and the limb keeps the others.
        foreach (var (garmentName, picture) in pictures.Entries)
            TryRead(() => garments[garmentName] = picture is MapNode garment ? ReadGarment(garment) : null);
        // The order is multiplied before it is cut to an integer, so that halves survive: 3.5
        // becomes 7, between 3 (6) and 4 (8).
        return new Limb(name, parent, joint, (int)(ReadFloat(GetRequired(text, "order")) * OrdersPerLimb), TintOf(text), garments)
        {
            Grip = text["grip"] is { } grip ? Point(grip) : default,
            Holders = [.. holders.Select(ReadText)],
            LookShare = text["slides"] is { } share ? ReadFloat(share) : 0,
            IsFoot = IsTrue(text["foot"]),
            CanShowAnyGarment = IsTrue(text["lively"]),
            CarriesOutfit = IsTrue(text["carries_outfit"]),
        };
    }

    private static Garment ReadGarment(MapNode text) => new(GetPictureKey(GetRequired(text, "file")), Point(GetRequired(text, "pivot")))
    {
        // Null, unlike 0, leaves the order to the limb. The tilt further down changes its sign,
        // because the texts count clockwise and Garment anticlockwise.
        Order = text["order"] is { } order ? (int)(ReadFloat(order) * OrdersPerLimb) : null,
        Tint = TintOf(text),
        Joints = text["joints"] is MapNode joints
            ? joints.Entries.ToDictionary(static joint => joint.Key, static joint => Point(joint.Value))
            : [],
        Grip = text["grip"] is { } grip ? Point(grip) : null,
        Tilt = text["tilt"] is { } tilt ? -ReadFloat(tilt) : 0,
        Versions = text["version"] is MapNode versions ? [.. versions.Entries.Select(static limb => (limb.Key, ReadText(limb.Value)))] : [],
    };

    private static Pose ReadPose(MapNode text, Body body)
    {
        // One entry can apply to several limbs, namely all that FindLimbs returns for its key.
        IEnumerable<(int Limb, Node Value)> Each(string key) =>
            ((text[key] as MapNode)?.Entries ?? MapNode.Empty(default).Entries)
                .SelectMany(entry => body.FindLimbs(entry.Key).Select(limb => (limb, entry.Value)));
        // A turn is kept in X alone, with its sign changed from clockwise to anticlockwise.
        var moves = Each("angles").Select(static angle => (angle.Limb, Channel.Turn, new Vector2(-ReadFloat(angle.Value), 0)))
            .Concat(Each("shifts").Select(static shift => (shift.Limb, Channel.Move, ToWorldUnits(Point(shift.Value)))));
        // A sitting doll has its object at the height of the seat, not of the feet.
        if (text["seat_height"] is { } height) moves = moves.Append((0, Channel.Move, ToWorldUnits(new Vector2(0, ReadFloat(height)))));
        // The queries run only here, while they are copied into arrays. That has to happen before
        // the method returns, so that a bad value still reaches the TryRead around it. A "like"
        // that names an unknown limb is skipped.
        return new Pose
        {
            Moves = [.. moves],
            Pictures = [.. Each("pictures").Select(static picture => (picture.Limb, (picture.Value as ValueNode)?.Text))],
            Versions = [.. Each("version").Select(static version => (version.Limb, ReadText(version.Value)))],
            PictureSources = [.. Each("like")
                .Select(like => (like.Limb, Other: body.IndexOf(ReadText(like.Value))))
                .Where(static like => like.Other >= 0)],
        };
    }

    /// <summary>Reports clothes without a picture. The doll would go without them.</summary>
    private void CheckGarments(Node? names, Body body)
    {
        // The picture may belong to any limb, not just the one named here. "none" and entries
        // without text are deliberate and aren't reported.
        foreach (var (limb, name) in (names as MapNode ?? MapNode.Empty(default)).Entries)
            if (name is ValueNode { Text: { } garment and not "none" } && !body.HasPicture(garment))
                report(name.Origin, $"There is no picture \"{garment}\" for {limb}");
    }

    private Figure ReadFigure(string name, MapNode text, Dictionary<string, Body> bodies, MapNode rig)
    {
        var bodyName = ReadText(GetRequired(text, "body"));
        var body = bodies.GetValueOrDefault(bodyName)
            ?? throw new ContentException(text.Origin, $"{name} needs the body \"{bodyName}\", which the rig doesn't have");
        var pictureOwner = text["head"] is { } other ? ReadText(other) : name;
        // New limbs with new garments, because several dolls can share the body, whose keys must
        // keep the placeholder. With "head", the pictures come from the folder of another doll.
        var limbs = body.Limbs
            .Select(limb => limb with
            {
                Garments = limb.Garments.ToDictionary(static entry => entry.Key, entry => WithFigureName(entry.Value, pictureOwner))
            })
            .ToList();
        // The entry is required even for a doll without an outfit, which says "none". An unknown
        // outfit is only reported; Figure.OutfitWear is then empty.
        var outfit = GetRequired(text, "outfit");
        if (ReadText(outfit) is not ("none" or "") && !body.Outfits.ContainsKey(ReadText(outfit)))
            report(outfit.Origin, $"There is no outfit {outfit.Describe()} for the body \"{bodyName}\"");
        CheckGarments(text["wear"], body);
        var wear = ReadGarmentNames(text["wear"]);
        // Adds limbs and wear to the two collections, so it has to run before they are handed to
        // the figure.
        var seat = text["seat"] is { } seatName ? ReadSeat(seatName, rig, limbs, wear) : null;
        // Each tint that a limb or garment uses needs a colour in the doll's text, or the whole
        // doll is dropped. Duplicates have to go, since ToDictionary would throw on them.
        var tints = limbs.SelectMany(static limb => limb.Garments.Values.Select(static garment => garment?.Tint).Append(limb.Tint))
            .OfType<string>().Distinct();
        return new Figure(body.With(limbs))
        {
            Colors = tints.ToDictionary(static tint => tint, tint => ReadColor(text, tint)),
            Outfit = ReadText(outfit),
            Wear = wear,
            Seat = seat,
        };
    }

    /// <summary>Reads a seat. Its two pictures become limbs that the doll always wears, one behind it and one in front of it.</summary>
    private static Seat ReadSeat(Node name, MapNode rig, List<Limb> limbs, Dictionary<string, string?> wear)
    {
        var text = (rig["seats"] as MapNode)?[ReadText(name)] as MapNode
            ?? throw new ContentException(name.Origin, $"There is no seat {name.Describe()}");
        var ground = Point(GetRequired(text, "ground"));
        // The orders become -2 and 198, so a limb of order 5 (10) is drawn between the two
        // pictures. SeatKeeper looks the limbs up by these names.
        foreach (var (side, order) in new[] { ("back", -1), ("front", 99) })
        {
            var garment = new Garment(GetPictureKey(GetRequired(text, side)), ground);
            // Appended at the end, so that the limb indices in the body's poses stay valid.
            limbs.Add(new Limb($"seat_{side}", 0, default, order * OrdersPerLimb, null,
                new Dictionary<string, Garment?> { [SeatGarment] = garment }));
            wear[$"seat_{side}"] = SeatGarment;
        }
        // The flipped y makes feet above the ground positive: feet at y 180 and ground at 200 give
        // 20 picture units, converted to world units.
        var rise = ToWorldUnits(Point(GetRequired(text, "feet")) - ground).Y;
        return new Seat(rise, ReadText(GetRequired(text, "pose")), [.. ((text["left_for"] as ListNode)?.Items ?? []).Select(ReadText)]);
    }

    /// <summary>
    /// Turns "people/WHO/hair" into "people/guard/hair" for the doll guard. The copy also takes
    /// over a picture that is already loaded, so this has to happen before Picture is first used.
    /// </summary>
    private static Garment? WithFigureName(Garment? garment, string name) =>
        garment is null
            ? null
            : garment with { Key = new ValueNode(garment.Key.Origin, garment.Key.Text!.Replace(FigurePlaceholder, $"{name}/")) };

    /// <summary>
    /// Drops the extension: "WHO/hat.png" becomes "people/WHO/hat". The origin is kept for reports.
    /// </summary>
    private static ValueNode GetPictureKey(Node file) => new(file.Origin, $"people/{Path.ChangeExtension(ReadText(file), null)}");

    private static string? TintOf(MapNode text) => text["tint"] is { } tint ? ReadText(tint) : null;

    /// <summary>
    /// A missing entry counts as false, as does anything but a true boolean.
    /// </summary>
    private static bool IsTrue(Node? text) => text is ValueNode { Value: true };

    private static Color ReadColor(MapNode text, string key) =>
        Color.TryParse(ReadText(GetRequired(text, key)), out var color)
            ? color
            : throw new ContentException(text[key]!.Origin, $"{text[key]!.Describe()} isn't a colour");

    private static Vector2 Point(Node text) => new(ReadNumbers(text, 2));

    /// <summary>Converts picture units, with y pointing down, to world units.</summary>
    private static Vector2 ToWorldUnits(Vector2 picture) => new Vector2(picture.X, -picture.Y) / Drawing.Picture.UnitsPerWorldUnit;

    /// <summary>Reads the names of garments by limb.</summary>
    private static Dictionary<string, string?> ReadGarmentNames(Node? text) =>
        (text as MapNode)?.Entries.ToDictionary(static entry => entry.Key, static entry => (entry.Value as ValueNode)?.Text) ?? [];

    private static Node GetRequired(MapNode text, string key) =>
        text[key] ?? throw new ContentException(text.Origin, $"A \"{key}\" is missing here");

    private static IEnumerable<(string Name, MapNode Text)> GetMaps(Node? text)
    {
        foreach (var (name, node) in (text as MapNode ?? MapNode.Empty(default)).Entries)
            if (node is MapNode map) yield return (name, map);
    }

    /// <summary>
    /// Calls are nested, so the innermost one decides how much is lost: a bad garment costs only
    /// itself, but a missing "order" costs the limb. Other exceptions pass through.
    /// </summary>
    private void TryRead(Action step)
    {
        try { step(); }
        catch (ContentException fault) { report(fault.Origin, fault.Problem); }
    }
}
