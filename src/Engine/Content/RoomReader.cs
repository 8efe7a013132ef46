using System.Numerics;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Reads the things of a room. Those that can't be read are reported and left out.</summary>
internal sealed class RoomReader(Library library, ContentErrors errors)
{
    private static readonly string[] EntryNames = ["is", "at", "spot", "open", "holds", "points"];

    /// <summary>A thing that holds others: the tree of its template and its position in the world.</summary>
    private readonly record struct Holder(SceneObject Tree, Vector3 Position);

    public Room Read(string name, Node written)
    {
        if (written is not ListNode list) throw new ContentException(written.Origin, "A room must be a list of things: [ ]");
        return new Room(name, ReadThings(list, "", null));
    }

    private List<RoomThing> ReadThings(ListNode list, string path, Holder? holder)
    {
        var things = new List<RoomThing>();
        for (var i = 0; i < list.Items.Count; i++)
            if (TryReadThing(list.Items[i], $"{path}{i}", holder, holder?.Position ?? default) is { } thing) things.Add(thing);
        return things;
    }

    private RoomThing? TryReadThing(Node node, string path, Holder? holder, Vector3 defaultPosition)
    {
        try { return ReadThing(node as MapNode ?? MapNode.Empty(node.Origin).With("is", node), path, holder, defaultPosition); }
        catch (ContentException fault)
        {
            errors.Report(fault);
            return null;
        }
    }

    private RoomThing ReadThing(MapNode thing, string path, Holder? holder, Vector3 defaultPosition)
    {
        foreach (var (name, value) in thing.Entries)
            if (!EntryNames.Contains(name))
                errors.Report(value.Origin, $"A thing in a room has no \"{name}\"; it has {string.Join(", ", EntryNames)}");
        var key = PlainValues.ReadText(
            thing["is"] ?? throw new ContentException(thing.Origin, "\"is\" must say which template this thing is made of"));
        var tree = library.FindTemplate(key) ?? throw new ContentException(thing["is"]!.Origin, $"There is no template \"{key}\"");
        var self = new Holder(tree, ReadPosition(thing, holder, defaultPosition));
        if (library.IsChecking && holder is { } holdingThing) CheckSupport(thing, self, holdingThing);
        bool? isOpen = thing["open"] is { } open ? library.Read<bool>(open) : null;
        var holds = thing["holds"] switch
        {
            null => [],
            ListNode list => ReadThings(list, $"{path}/holds/", self),
            var other => throw PlainValues.CreateMismatchException(other, "a list of things"),
        };
        var points = thing["points"] switch
        {
            null => [],
            MapNode map => ReadPoints(map, $"{path}/points/", self),
            var other => throw PlainValues.CreateMismatchException(other, "a map from points to things"),
        };
        return new RoomThing(key, self.Position, path, isOpen, holds, points);
    }

    /// <summary>
    /// Reports a thing that isn't on a surface of its holder and would end up on the floor.
    /// Things on snap points have no position of their own.
    /// </summary>
    private void CheckSupport(MapNode thing, Holder self, Holder holder)
    {
        if ((thing["spot"] ?? thing["at"]) is not { } position) return;
        var foot = new Vector2(self.Position.X - holder.Position.X, self.Position.Y - holder.Position.Y);
        var surfaces = holder.Tree.AllBelow<ICarriesThings>(inactiveToo: true);
        if (!surfaces.Any(surface => surface.Carries(foot)))
            errors.Report(position.Origin, $"Nothing on {holder.Tree.Name} carries {self.Tree.Name} there");
    }

    private Dictionary<string, RoomThing> ReadPoints(MapNode points, string path, Holder holder)
    {
        var things = new Dictionary<string, RoomThing>();
        foreach (var (name, node) in points.Entries)
        {
            if (References.Find(holder.Tree, "#" + name, out _) is not { } point)
                errors.Report(node.Origin, $"{holder.Tree.Name} has no point \"{name}\"");
            else if (TryReadThing(node, path + name, holder, holder.Position + point.Position) is { } thing) things[name] = thing;
        }
        return things;
    }

    /// <summary>
    /// Returns the position in the world. In the file, that of a held thing is relative to its holder, or a point in the holder's picture.
    /// </summary>
    private static Vector3 ReadPosition(MapNode thing, Holder? holder, Vector3 defaultPosition)
    {
        if (thing["at"] is { } at) return PlainValues.ReadPosition(at) + (holder?.Position ?? default);
        if (thing["spot"] is not { } spot)
            return holder is null ? throw new ContentException(thing.Origin, "\"at\" must say where this thing stands") : defaultPosition;
        if (holder is not { Tree: var tree, Position: var position })
            throw new ContentException(spot.Origin, "\"spot\" is only for things that another thing holds; use \"at\"");
        var sprite = PictureCoordinates.FindSurroundingSprite(tree)
            ?? throw new ContentException(spot.Origin, $"{tree.Name} has no picture that could have this spot");
        return position + new Vector3(PictureCoordinates.ToLocal(tree, sprite, new Vector2(PlainValues.ReadNumbers(spot, 2))), 0);
    }
}
