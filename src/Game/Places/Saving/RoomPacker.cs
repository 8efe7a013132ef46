using System.Security.Cryptography;
using System.Text;
using Engine.Content;
using Engine.Objects;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.Kitchen.Supplies;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;

namespace Game.Places.Saving;

/// <summary>Converts room descriptions from the content to the records of a save file.</summary>
public static class RoomPacker
{
    private const int IdLength = 16;

    public static GameData Pack(Room room)
    {
        var data = new GameData("room");
        foreach (var item in room.Items.SelectMany(WithItemsOnIt)) data.Add(PackItem(room, item));
        return data;
    }

    /// <summary>
    /// Returns what an update has added to a room since it was saved.
    /// The player can't remove furniture, so any piece missing from the save file is new, and so is everything on it.
    /// </summary>
    /// <param name="characters">The characters that are in some place already and must not be added again.</param>
    public static List<BaseData> PackAdditions(Room room, GameData saved, IReadOnlyCollection<string> characters)
    {
        var known = (saved.objects ?? []).Select(static record => record.name).ToHashSet();
        var additions = new GameData();
        foreach (var item in room.Items
            .Where(item => !known.Contains(item.Template) && Assets.Get<SceneObject>(item.Template).Get<Draggable>() is null)
            .Select(item => WithoutCharacters(characters, item)).SelectMany(WithItemsOnIt))
            additions.Add(PackItem(room, item));
        additions.RenewIds(); // ids depend on the position in the room file, which the next update may give to another item
        return additions.objects!;
    }

    private static RoomItem WithoutCharacters(IReadOnlyCollection<string> characters, RoomItem item)
    {
        return item with
        {
            Holds = [.. item.Holds.Where(IsNew).Select(held => WithoutCharacters(characters, held))],
            Points = item.Points.Where(point => IsNew(point.Value))
                .ToDictionary(static point => point.Key, point => WithoutCharacters(characters, point.Value)),
        };

        bool IsNew(RoomItem held) =>
            Assets.Get<SceneObject>(held.Template).Get<Character>() is not { } character || !characters.Contains(character.GetName());
    }

    private static IEnumerable<RoomItem> WithItemsOnIt(RoomItem item) => GetItemsOn(item).Prepend(item);

    /// <summary>
    /// Returns everything that stands on an item and is saved beside it.
    /// Contents of containers and items on snap points are part of the item's own record.
    /// </summary>
    private static IEnumerable<RoomItem> GetItemsOn(RoomItem item)
    {
        var onPoints = item.Points.Values.SelectMany(GetItemsOn);
        return IsContainer(Assets.Get<SceneObject>(item.Template)) ? onPoints : onPoints.Concat(item.Holds.SelectMany(WithItemsOnIt));
    }

    private static BaseData PackItem(Room room, RoomItem item)
    {
        var template = Assets.Get<SceneObject>(item.Template);
        var data = new BaseData
        {
            name = item.Template, section = "", x = item.Position.X, y = item.Position.Y,
            refData = template.Get<Serialized>() is null ? null : new RefData { id = GetId(room, item) },
            generatorData = template.Get<Generator>() is { } generator ? new GeneratorData { numLeft = generator.MaxObjsGenerated } : null,
        };
        if (item.Points.Count > 0)
        {
            data.snapPointData = new SnapPointData
            {
                snapPointMap = item.Points.ToDictionary(
                    static point => point.Key, point => new SnapPointData { snappablesData = [PackItem(room, point.Value)] })
            };
        }
        if (IsContainer(template)) PackContents(data, room, item, template);
        return data;
    }

    private static void PackContents(BaseData data, Room room, RoomItem item, SceneObject template)
    {
        var isRandom = template.FindBelow<NewRandomItemContainer>(inactiveToo: true) is not null;
        var contents = item.Holds.SelectMany(WithItemsOnIt).Select(held => PackHeld(room, item, held)).ToHashSet();
        var randomItems = isRandom ? new RandomItemContainerData { objects = contents, numItemsGenerated = contents.Count } : null;
        var container = isRandom ? null : new ContainerData { objects = contents };
        if (template.Get<Door>() is { } door)
        {
            data.doorData = new DoorData
            {
                isOpen = item.IsOpen ?? door.IsOpen, containerData = container, randomItemContainerData = randomItems
            };
        }
        else
        {
            data.containerData = container;
            data.randomItemContainerData = randomItems;
        }
    }

    /// <summary>Returns the record of an item in a container. Its position is relative to the container.</summary>
    private static BaseData PackHeld(Room room, RoomItem holder, RoomItem held)
    {
        var data = PackItem(room, held);
        data.x = held.Position.X - holder.Position.X;
        data.y = held.Position.Y - holder.Position.Y;
        return data;
    }

    private static bool IsContainer(SceneObject template) => template.FindBelow<Container>(inactiveToo: true) is not null;

    /// <summary>Returns an id that only depends on the room's name and the item's position in the room file.</summary>
    private static string GetId(Room room, RoomItem item) =>
        ID.FromBytes(SHA256.HashData(Encoding.UTF8.GetBytes($"{room.Name}/{item.Path}")).AsSpan(0, IdLength));
}
