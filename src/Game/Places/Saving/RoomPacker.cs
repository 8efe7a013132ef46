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
        foreach (var thing in room.Things.SelectMany(WithItemsOnIt)) data.Add(PackThing(room, thing));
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
        foreach (var thing in room.Things
            .Where(thing => !known.Contains(thing.Template) && Assets.Get<SceneObject>(thing.Template).Get<Draggable>() is null)
            .Select(thing => WithoutCharacters(characters, thing)).SelectMany(WithItemsOnIt))
            additions.Add(PackThing(room, thing));
        additions.RenewIds(); // ids depend on the position in the room file, which the next update may give to another item
        return additions.objects!;
    }

    private static RoomThing WithoutCharacters(IReadOnlyCollection<string> characters, RoomThing thing)
    {
        return thing with
        {
            Holds = [.. thing.Holds.Where(IsNew).Select(held => WithoutCharacters(characters, held))],
            Points = thing.Points.Where(point => IsNew(point.Value))
                .ToDictionary(static point => point.Key, point => WithoutCharacters(characters, point.Value)),
        };

        bool IsNew(RoomThing held) =>
            Assets.Get<SceneObject>(held.Template).Get<Character>() is not { } character || !characters.Contains(character.GetName());
    }

    private static IEnumerable<RoomThing> WithItemsOnIt(RoomThing thing) => GetItemsOn(thing).Prepend(thing);

    /// <summary>
    /// Returns everything that stands on a thing and is saved beside it.
    /// Contents of containers and items on snap points are part of the thing's own record.
    /// </summary>
    private static IEnumerable<RoomThing> GetItemsOn(RoomThing thing)
    {
        var onPoints = thing.Points.Values.SelectMany(GetItemsOn);
        return IsContainer(Assets.Get<SceneObject>(thing.Template)) ? onPoints : onPoints.Concat(thing.Holds.SelectMany(WithItemsOnIt));
    }

    private static BaseData PackThing(Room room, RoomThing thing)
    {
        var template = Assets.Get<SceneObject>(thing.Template);
        var data = new BaseData
        {
            name = thing.Template, section = "", x = thing.Position.X, y = thing.Position.Y,
            refData = template.Get<Serialized>() is null ? null : new RefData { id = GetId(room, thing) },
            generatorData = template.Get<Generator>() is { } generator ? new GeneratorData { numLeft = generator.MaxObjsGenerated } : null,
        };
        if (thing.Points.Count > 0)
            data.snapPointData = new SnapPointData
            {
                snapPointMap = thing.Points.ToDictionary(
                    static point => point.Key, point => new SnapPointData { snappablesData = [PackThing(room, point.Value)] })
            };
        if (IsContainer(template)) PackContents(data, room, thing, template);
        return data;
    }

    private static void PackContents(BaseData data, Room room, RoomThing thing, SceneObject template)
    {
        var isRandom = template.FindBelow<NewRandomItemContainer>(inactiveToo: true) is not null;
        var contents = thing.Holds.SelectMany(WithItemsOnIt).Select(held => PackHeld(room, thing, held)).ToHashSet();
        var randomItems = isRandom ? new RandomItemContainerData { objects = contents, numItemsGenerated = contents.Count } : null;
        var container = isRandom ? null : new ContainerData { objects = contents };
        if (template.Get<Door>() is { } door)
            data.doorData = new DoorData
            {
                isOpen = thing.IsOpen ?? door.IsOpen, containerData = container, randomItemContainerData = randomItems
            };
        else
        {
            data.containerData = container;
            data.randomItemContainerData = randomItems;
        }
    }

    /// <summary>Returns the record of an item in a container. Its position is relative to the container.</summary>
    private static BaseData PackHeld(Room room, RoomThing holder, RoomThing held)
    {
        var data = PackThing(room, held);
        data.x = held.Position.X - holder.Position.X;
        data.y = held.Position.Y - holder.Position.Y;
        return data;
    }

    private static bool IsContainer(SceneObject template) => template.FindBelow<Container>(inactiveToo: true) is not null;

    /// <summary>Returns an id that only depends on the room's name and the thing's position in the room file.</summary>
    private static string GetId(Room room, RoomThing thing) =>
        ID.FromBytes(SHA256.HashData(Encoding.UTF8.GetBytes($"{room.Name}/{thing.Path}")).AsSpan(0, IdLength));
}
