/*
 * Turns the written list of a room into RoomItems with positions in the world. Read passes the
 * list to ReadItems, which calls TryReadItem for each entry; ReadItem finds the template and
 * position, then descends into "holds" and "points" with the item itself as Holder, so positions
 * add up from the outside in. A ContentException inside an entry is reported by TryReadItem and
 * costs that entry with all it holds, while its siblings are still read. A room that isn't a list
 * makes Read throw.
 */
using System.Numerics;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Reads the items of a room. Those that can't be read are reported and left out.</summary>
internal sealed class RoomReader(Library library, ContentErrors errors)
{
    private static readonly string[] EntryNames = ["is", "at", "spot", "open", "holds", "points"];

    /// <summary>An item that holds others: the tree of its template and its position in the world.</summary>
    private readonly record struct Holder(SceneObject Tree, Vector3 Position);

    public Room Read(string name, Node written)
    {
        if (written is not ListNode list) throw new ContentException(written.Origin, "A room must be a list of items: [ ]");
        return new Room(name, ReadItems(list, "", null));
    }

    private List<RoomItem> ReadItems(ListNode list, string path, Holder? holder)
    {
        var items = new List<RoomItem>();
        // The path takes the index in the file, not in the result: if 0/holds/0 is left out, the
        // next item is still 0/holds/1, and ids made from paths stay the same.
        for (var i = 0; i < list.Items.Count; i++)
            if (TryReadItem(list.Items[i], $"{path}{i}", holder, holder?.Position ?? default) is { } item) items.Add(item);
        return items;
    }

    private RoomItem? TryReadItem(Node node, string path, Holder? holder, Vector3 defaultPosition)
    {
        // An entry that isn't a map is short for a map with only "is". Having no position, it
        // works only within a holder, where the default position applies.
        try { return ReadItem(node as MapNode ?? MapNode.Empty(node.Origin).With("is", node), path, holder, defaultPosition); }
        catch (ContentException fault)
        {
            errors.Report(fault);
            return null;
        }
    }

    private RoomItem ReadItem(MapNode item, string path, Holder? holder, Vector3 defaultPosition)
    {
        // Unknown names are only reported; the item is still read.
        foreach (var (name, value) in item.Entries)
            if (!EntryNames.Contains(name))
                errors.Report(value.Origin, $"An item in a room has no \"{name}\"; it has {string.Join(", ", EntryNames)}");
        var key = PlainValues.ReadText(
            item["is"] ?? throw new ContentException(item.Origin, "\"is\" must say which template this item is made of"));
        var tree = library.FindTemplate(key) ?? throw new ContentException(item["is"]!.Origin, $"There is no template \"{key}\"");
        // Must come before "holds" and "points" are read, since their positions start from this
        // one.
        var self = new Holder(tree, ReadPosition(item, holder, defaultPosition));
        if (library.IsChecking && holder is { } holding) CheckSupport(item, self, holding);
        bool? isOpen = item["open"] is { } open ? library.Read<bool>(open) : null;
        // A missing entry means no items, but one of the wrong kind throws and so drops this item
        // too.
        var holds = item["holds"] switch
        {
            null => [],
            ListNode list => ReadItems(list, $"{path}/holds/", self),
            var other => throw PlainValues.CreateMismatchException(other, "a list of items"),
        };
        var points = item["points"] switch
        {
            null => [],
            MapNode map => ReadPoints(map, $"{path}/points/", self),
            var other => throw PlainValues.CreateMismatchException(other, "a map from points to items"),
        };
        return new RoomItem(key, self.Position, path, isOpen, holds, points);
    }

    /// <summary>
    /// Reports an item that isn't on a surface of its holder and would end up on the floor.
    /// Items on snap points have no position of their own.
    /// </summary>
    private void CheckSupport(MapNode item, Holder self, Holder holder)
    {
        if ((item["spot"] ?? item["at"]) is not { } position) return;
        // With the holder at (5, 1) and the item at (5.5, 2), this is (0.5, 1); depth doesn't
        // count.
        var foot = new Vector2(self.Position.X - holder.Position.X, self.Position.Y - holder.Position.Y);
        var surfaces = holder.Tree.AllBelow<ICarriesItems>(inactiveToo: true);
        if (!surfaces.Any(surface => surface.Carries(foot)))
            errors.Report(position.Origin, $"Nothing on {holder.Tree.Name} carries {self.Tree.Name} there");
    }

    private Dictionary<string, RoomItem> ReadPoints(MapNode points, string path, Holder holder)
    {
        var items = new Dictionary<string, RoomItem>();
        foreach (var (name, node) in points.Entries)
        {
            // The added # makes the name a reference, so Name/Child works as well. The point gives
            // only the default position: an "at" on the item still counts from the holder.
            if (References.Find(holder.Tree, "#" + name, out _) is not { } point)
                errors.Report(node.Origin, $"{holder.Tree.Name} has no point \"{name}\"");
            else if (TryReadItem(node, path + name, holder, holder.Position + point.Position) is { } item) items[name] = item;
        }
        return items;
    }

    /// <summary>
    /// Returns the position in the world. In the file, that of a held item is relative to its holder, or a point in the holder's picture.
    /// </summary>
    private static Vector3 ReadPosition(MapNode item, Holder? holder, Vector3 defaultPosition)
    {
        // "at" wins over "spot". With a holder at (2, 1, 0), [0.5, 0.25] gives (2.5, 1.25, 0);
        // without a holder it is the world position itself.
        if (item["at"] is { } at) return PlainValues.ReadPosition(at) + (holder?.Position ?? default);
        if (item["spot"] is not { } spot)
            return holder is null ? throw new ContentException(item.Origin, "\"at\" must say where this item stands") : defaultPosition;
        if (holder is not { Tree: var tree, Position: var position })
            throw new ContentException(spot.Origin, "\"spot\" is only for items that another item holds; use \"at\"");
        var sprite = PictureCoordinates.FindSurroundingSprite(tree)
            ?? throw new ContentException(spot.Origin, $"{tree.Name} has no picture that could have this spot");
        // The spot adds no depth, so the item keeps its holder's.
        return position + new Vector3(PictureCoordinates.ToLocal(tree, sprite, new Vector2(PlainValues.ReadNumbers(spot, 2))), 0);
    }
}
