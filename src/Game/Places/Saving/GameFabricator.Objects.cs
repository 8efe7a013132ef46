using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.Kitchen.Supplies;
using Game.Picker.Editing;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Places.Saving;

// One thing at a time, with all that it holds.
public sealed partial class GameFabricator
{
    /// <summary>Builds a thing and answers exactly once: with it, or with nothing. One bad record costs no more than itself.</summary>
    public IEnumerator<Wait> FabricateObject(BaseData baseData, Action<SceneObject?> onFabricated)
    {
        if (FindPerson(baseData) is { } person && (characterSpawner?.HasSpawnedCharacter(person) == true || (state == State.Done && HasLeft(person))))
        {
            onFabricated(null); // a house that somebody else has written may be full of her, and she is only one
            yield break;
        }
        SceneObject? thing = null, whole = null;
        try
        {
            thing = baseData.diyObjectData is { } madeByPlayer ? CreateDiyObject(baseData, madeByPlayer) : CopyTemplate(baseData);
            if (thing?.Get<Serialized>() is null) yield break;
            thing.Get<Base>()?.Deserialize(baseData, refDictionary);
            thing.Get<Destroyable>()?.MarkAsCannotBeDestroyed(); // what a bin left alone yesterday, it leaves alone today
            RememberPlace(thing, baseData);
            RestoreGenerators(thing, baseData);
            MoveFromLostPoints(thing, baseData);
            yield return StartRoutine(RestoreContents(thing, baseData));
            RememberSnapPoints(thing, baseData);
            if (thing.Get<Draggable>() is { } draggable) draggables.Add(draggable);
            whole = thing;
        }
        finally
        {
            if (whole is null) Miss(baseData, thing);
            onFabricated(whole);
        }
    }

    public void GetGameObject(BaseData baseData, Action<SceneObject?> onCompleted) => StartRoutine(FabricateObject(baseData, onCompleted));

    /// <summary>What a snap point or a person holds: the thing of that id if it is here already, else one that is built now.</summary>
    public void GetSnappable(BaseData? baseData, Action<Snappable?> onCompleted)
    {
        if (baseData?.refData?.id is not { } id)
        {
            if (baseData is not null) unbuilt.Add(baseData);
            onCompleted(null);
        }
        else if (GetSnappable(id) is { } known) HandOver(known);
        else StartRoutine(FabricateObject(baseData, thing => HandOver(thing?.Get<Snappable>())));

        void HandOver(Snappable? snappable)
        {
            // While the rest of the room is built it must neither fall, and become a part of whatever is below, nor end in a bin that stands there.
            snappable?.Get<Draggable>()?.Stabilize(unmute: false);
            snappable?.Get<Destroyable>()?.MarkAsCannotBeDestroyed();
            onCompleted(snappable);
        }
    }

    public Snappable? GetSnappable(string refID) => refDictionary.GetComponent<Snappable>(refID);

    /// <summary>Whom a record means, by the name that she has here; nobody if it means a thing.</summary>
    private string? FindPerson(BaseData record)
    {
        if (record.diyObjectData is { } made) return DiyObjectTypeHelper.IsCharacter((DiyObjectType)made.type) ? NameHere(made) : null;
        var template = DIYObjectLibrary.GetNameWithoutDeviceId(record.name ?? "");
        if (!Assets.Exists<SceneObject>(template) || Assets.Get<SceneObject>(template)?.Get<Character>() is not { } person) return null;
        // Her room may open before the roster knows her.
        if (characterSpawner?.characters?.Characters.Contains(person) == false) CreateCharacterFromBase.TellApart(person);
        return person.GetName();
    }

    private SceneObject? CopyTemplate(BaseData baseData)
    {
        // People of packs may be known by another name than their template.
        if (baseData.name is not { } ownName || DIYObjectLibrary.GetNameWithoutDeviceId(ownName) is not { } name || !inGamePrefabs.Contains(name))
        {
            Log.Error($"Could not find prefab for: '{baseData.name}'");
            return null;
        }
        // A player's own things can't be built without what the player chose.
        if (!Assets.Exists<SceneObject>(name) || Assets.Get<SceneObject>(name) is not { } template || template.Get<DIYObject>() is { IsInGame: false })
        {
            Log.Error($"Could not find In-game prefab for: '{name}'");
            return null;
        }
        var thing = template.Copy(new Vector3(PlaceOf(baseData), 0));
        thing.Active = true;
        return thing;
    }

    /// <summary>Builds what a player made, or a ready-made thing that the player placed and may have turned and stretched.</summary>
    private SceneObject? CreateDiyObject(BaseData baseData, DIYObjectData data)
    {
        if ((IsFurniture(baseData.name) ? CopyTemplate(baseData) : CreateByLibrary(data)) is not { } thing) return null;
        thing.Position = new Vector3(PlaceOf(baseData), data.z);
        if ((DiyObjectType)data.type == DiyObjectType.PresetCharacter) characterSpawner?.OnCharacterCreated(thing);
        thing.Active = true;
        if (thing.Get<DIYObject>() is { } made)
        {
            made.Deserialize(data);
            made.DisableTouchGestures();
        }
        return thing;
    }

    /// <summary>
    /// From a damaged file it may come from anywhere. Beyond the room nobody would find it, and where there is no floor it would never land.
    /// But furniture that players placed may have sunk below the picture, with all that stands on it: together they rise again.
    /// </summary>
    private static Vector2 PlaceOf(BaseData baseData)
    {
        var (saved, height) = (new Vector2(baseData.x, baseData.y), World.MaxBounds.Y - World.MinBounds.Y);
        var place = World.Clamp(saved);
        return PlaceName.Here.IsOwn && place.Y - saved.Y is > 0 and var depth && depth < height ? saved with { X = place.X } : place;
    }

    /// <summary>A piece of the game's own, whether or not a catalogue lists it.</summary>
    private static bool IsFurniture(string? name) => name is not null && Assets.Exists<SceneObject>(name) && Assets.Get<SceneObject>(name).Get<DIYStaticObject>() is { IsInGame: true };

    private static SceneObject? CreateByLibrary(DIYObjectData data)
    {
        var (type, name) = ((DiyObjectType)data.type, NameHere(data));
        if (DIYObjectLibrary.Instance?.HasGameObject(type, name) != true)
        {
            if (!WasThrownAway(data)) Log.Error($"Could not find '{name}' in DIYLibrary");
            return null;
        }
        if (DiyCreatorList.Create(type, name) is not { } thing)
        {
            Log.Error($"Could not create Diy Object '{name}' - ");
            return null;
        }
        data.name = name;
        return thing;
    }

    /// <summary>
    /// A room that comes from another player holds things under that player's id; here they are ours. What is known by its own name is that, whatever
    /// our id is: on a full disk the game may have begun with one that was never written.
    /// </summary>
    private static string NameHere(DIYObjectData data)
    {
        var (type, name) = ((DiyObjectType)data.type, data.name ?? "");
        var isKnown = type == DiyObjectType.PresetCharacter || DIYObjectLibrary.Instance is { } library && (library.IsPremadeObject(name) || library.HasGameObject(type, name));
        return isKnown ? name : $"{DIYObjectLibrary.GetNameWithoutDeviceId(name)}#{UserInfo.User_ID}";
    }

    /// <summary>It couldn't be built. Half of it must not be saved beside the record of the whole. Whoever sat on a chair that was thrown away is there all the same.</summary>
    private void Miss(BaseData record, SceneObject? half)
    {
        if (half?.Get<Serialized>() is not null) half.Destroy();
        if (record.diyObjectData is { } made && WasThrownAway(made)) displaced.AddRange(record.Held);
        else unbuilt.Add(record);
    }

    /// <summary>
    /// The player made it, and it isn't among her things any more: she has deleted it for good, maybe from another place. This one forgets it, too.
    /// Whatever is still among them can't be built just today.
    /// </summary>
    private static bool WasThrownAway(DIYObjectData made)
    {
        var (type, name) = ((DiyObjectType)made.type, made.name ?? "");
        if (DIYObjectLibrary.Instance?.HasGameObject(type, NameHere(made)) == true) return false;
        return type == DiyObjectType.PresetCharacter ? CreateCharacterFromBase.HasForgotten(name) : name.Contains('#') && DiyCreatorList.Knows(type);
    }

    /// <summary>Remembers of these records those that couldn't be built, and where they belong.</summary>
    private void KeepUnbuilt(IEnumerable<BaseData>? records, Component? holder)
    {
        foreach (var record in records ?? [])
            if (unbuilt.Remove(record)) Strangers.Add(record, holder);
    }

    private static void RestoreGenerators(SceneObject thing, BaseData baseData)
    {
        if (baseData.generatorData?.parts is { } parts)
            foreach (var part in thing.AllBelow<Generator>(inactiveToo: true))
                if (parts.TryGetValue(part.Name, out var left)) part.DeserializeData(left);
        if (thing.Get<Generator>() is not { } generator) return;
        if (baseData.generatorData is { } data) generator.DeserializeData(data);
        else Log.Error($"Found Generator Component in '{baseData.name}' prefab, but no data serialized for it!");
    }

    /// <summary>Plates once had a point for one thing; now things lie on them. What an older game left on a point that is no more lies there as well.</summary>
    private static void MoveFromLostPoints(SceneObject thing, BaseData baseData)
    {
        if (baseData.snapPointData?.snapPointMap is not { Count: > 0 } saved || thing.Get<Container>() is null || thing.FindBelow<Surface>(inactiveToo: true) is not { } ledge) return;
        var points = thing.AllBelow<SnapPoint>(inactiveToo: true);
        var place = Vector2.Transform(new Vector2(ledge.Collider.Bounds.Center.X, ledge.GetTopEdge() + (Configuration.Instance?.baseDestinationOffset ?? 0)), thing.FromWorld);
        foreach (var (name, lost) in saved.ToArray())
        {
            if (points.Exists(point => point.Object.Name == name)) continue;
            saved.Remove(name);
            foreach (var record in lost.snappablesData ?? [])
            {
                (record.x, record.y) = (place.X, place.Y);
                (baseData.containerData ??= new ContainerData()).AddContainerData(record);
            }
        }
    }

    private IEnumerator<Wait> RestoreContents(SceneObject thing, BaseData baseData)
    {
        if (thing.Get<Door>() is { } door && baseData.doorData is { } doorData)
        {
            yield return StartRoutine(door.Deserialize(doorData, GetGameObject));
            KeepUnbuilt(doorData.containerData?.objects ?? doorData.randomItemContainerData?.objects, door.Object.FindBelow<Container>(inactiveToo: true));
            if (currentCharacter is not null) RememberFor(characterToDoorMap, currentCharacter, door);
            if (door.Object.FindBelow<Container>() is { } behind) Remember(behind);
        }
        if (thing.Get<NewRandomItemContainer>() is { } randomItems && baseData.randomItemContainerData is { } randomData)
        {
            yield return StartRoutine(randomItems.Deserialize(randomData, GetGameObject));
            KeepUnbuilt(randomData.objects, randomItems);
            Remember(randomItems);
        }
        else if (thing.Get<Container>() is { } container && baseData.containerData is { } containerData)
        {
            yield return StartRoutine(container.Deserialize(containerData, GetGameObject));
            KeepUnbuilt(containerData.objects, container);
            Remember(container);
        }
    }

    private void Remember(Container container)
    {
        if (currentCharacter is not null) RememberFor(characterToContainerMap, currentCharacter, container);
        else containers.Add(container);
    }

    private void RememberSnapPoints(SceneObject thing, BaseData baseData)
    {
        if (baseData.snapPointData is not { } data) return;
        var own = thing.Get<SnapPoint>();
        if (own is not null) snapPointDataCache[own] = data;
        if (data.snapPointMap is not { Count: > 0 } children) return;
        var points = thing.AllBelow<SnapPoint>(inactiveToo: true);
        foreach (var (name, child) in children)
        {
            if (points.Find(point => point.Object.Name == name) is not { } point) displaced.AddRange(child.Held);
            else if (point != own) snapPointDataCache[point] = child;
        }
    }
}
