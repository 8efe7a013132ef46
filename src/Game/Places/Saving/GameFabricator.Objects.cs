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
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Places.Saving;

// Restores single items with everything they hold.
public sealed partial class GameFabricator
{
    /// <summary>
    /// Restores an item. The callback runs exactly once, with null if the item couldn't be built; other items aren't affected.
    /// </summary>
    public IEnumerator<Wait> FabricateObject(BaseData baseData, Action<SceneObject?> onFabricated)
    {
        if (FindCharacterName(baseData) is { } character)
        {
            var existing = characterSpawner?.InGameCharacterMap.GetValueOrDefault(character).Alive();
            if (!IsStillThere(character, existing))
            {
                // Places made by the player may contain a character at another position, but share the bags of other characters.
                if (currentCharacter is not null)
                {
                    unbuilt.Add(baseData);
                    UnresolvedRecords.MarkAsElsewhere(baseData);
                }
                onFabricated(null); // a downloaded scene may contain the same character several times
                yield break;
            }
            if (existing is not null)
            {
                characterSpawner!.TakeOut(existing);
                RememberPosition(existing.Object, baseData);
                onFabricated(existing.Object);
                yield break;
            }
        }
        SceneObject? item = null, result = null;
        try
        {
            item = baseData.diyObjectData is { } madeByPlayer ? CreateDiyObject(baseData, madeByPlayer) : CopyTemplate(baseData);
            if (item?.Get<Serialized>() is null) yield break;
            item.Get<Base>()?.Deserialize(baseData, refDictionary);
            item.Get<Destroyable>()?.MarkAsCannotBeDestroyed(); // an item that was saved beside a bin must not be deleted by it now
            RememberPosition(item, baseData);
            RestoreGenerators(item, baseData);
            MoveFromMissingSnapPoints(item, baseData);
            yield return StartRoutine(RestoreContents(item, baseData));
            RememberSnapPoints(item, baseData);
            if (item.Get<Draggable>() is { } draggable) draggables.Add(draggable);
            result = item;
        }
        finally
        {
            if (result is null) HandleUnbuilt(baseData, item);
            onFabricated(result);
        }
    }

    public void GetGameObject(BaseData baseData, Action<SceneObject?> onCompleted) => StartRoutine(FabricateObject(baseData, onCompleted));

    /// <summary>
    /// Passes the item that a snap point or a character holds to the callback. The item is built now if it doesn't exist yet.
    /// </summary>
    public void GetSnappable(BaseData? baseData, Action<Snappable?> onCompleted)
    {
        if (baseData?.refData?.id is not { } id)
        {
            if (baseData is not null) unbuilt.Add(baseData);
            onCompleted(null);
        }
        else if (GetSnappable(id) is { } existing) PassToCallback(existing);
        else StartRoutine(FabricateObject(baseData, item => PassToCallback(item?.Get<Snappable>())));

        void PassToCallback(Snappable? snappable)
        {
            // Until the place is complete, the item must neither fall onto whatever is below nor be deleted by a bin.
            snappable?.Get<Draggable>()?.Stabilize(unmute: false);
            snappable?.Get<Destroyable>()?.MarkAsCannotBeDestroyed();
            onCompleted(snappable);
        }
    }

    public Snappable? GetSnappable(string refID) => refDictionary.GetComponent<Snappable>(refID);

    /// <summary>Returns the name of the character that a record describes, or null if it describes an item.</summary>
    private string? FindCharacterName(BaseData record)
    {
        if (record.diyObjectData is { } diyData)
            return DiyObjectTypeHelper.IsCharacter((DiyObjectType)diyData.type) ? GetLocalName(diyData) : null;
        var template = DIYObjectLibrary.GetNameWithoutDeviceId(record.name ?? "");
        if (!Assets.Exists<SceneObject>(template) || Assets.Get<SceneObject>(template)?.Get<Character>() is not { } character) return null;
        // A place may be opened before the character list has been loaded.
        if (characterSpawner?.characters?.Characters.Contains(character) == false) CreateCharacterFromBase.RenameIfTaken(character);
        return character.GetName();
    }

    private SceneObject? CopyTemplate(BaseData baseData)
    {
        // A character from a pack may have been renamed. Its template's name is the part before "#".
        if (baseData.name is not { } fullName || DIYObjectLibrary.GetNameWithoutDeviceId(fullName) is not { } name
            || !inGamePrefabs.Contains(name))
        {
            Log.Error($"Could not find prefab for: '{baseData.name}'");
            return null;
        }
        // Items made by players can only be built from a DIYObjectData, which this record doesn't have.
        if (!Assets.Exists<SceneObject>(name) || Assets.Get<SceneObject>(name) is not { } template
            || template.Get<DIYObject>() is { IsInGame: false })
        {
            Log.Error($"Could not find In-game prefab for: '{name}'");
            return null;
        }
        var item = template.Copy(new Vector3(GetPosition(new Vector2(baseData.x, baseData.y)), 0));
        item.Active = true;
        return item;
    }

    /// <summary>Builds an item made by a player, or furniture that the player has placed, turned or resized.</summary>
    private SceneObject? CreateDiyObject(BaseData baseData, DIYObjectData data)
    {
        if ((IsFurniture(baseData.name) ? CopyTemplate(baseData) : CreateByLibrary(data)) is not { } item) return null;
        item.Position = new Vector3(GetPosition(new Vector2(baseData.x, baseData.y)), data.z);
        if ((DiyObjectType)data.type == DiyObjectType.PresetCharacter) characterSpawner?.OnCharacterCreated(item);
        item.Active = true;
        if (item.Get<DIYObject>() is { } diyObject)
        {
            diyObject.Deserialize(data);
            diyObject.DisableTouchGestures();
        }
        return item;
    }

    /// <summary>
    /// Returns the saved position, moved into the place's bounds, since a damaged file may contain any position.
    /// In own scenes, furniture may extend beyond an edge, and items on it may be there.
    /// </summary>
    private static Vector2 GetPosition(Vector2 saved)
    {
        var position = World.Clamp(saved);
        var isNear = Vector2.Distance(saved, position) < World.MaxBounds.Y - World.MinBounds.Y;
        return PlaceName.Current.IsOwn && isNear ? saved : position;
    }

    /// <summary>Whether the name is that of the game's own furniture, even if no catalogue lists it.</summary>
    private static bool IsFurniture(string? name) =>
        name is not null && Assets.Exists<SceneObject>(name) && Assets.Get<SceneObject>(name).Get<DIYStaticObject>() is { IsInGame: true };

    private static SceneObject? CreateByLibrary(DIYObjectData data)
    {
        var type = (DiyObjectType)data.type;
        var name = GetLocalName(data);
        if (DIYObjectLibrary.Instance?.HasGameObject(type, name) != true)
        {
            if (!WasDeleted(data)) Log.Error($"Could not find '{name}' in DIYLibrary");
            return null;
        }
        if (DiyCreatorList.Create(type, name) is not { } item)
        {
            Log.Error($"Could not create Diy Object '{name}' - ");
            return null;
        }
        data.name = name;
        return item;
    }

    /// <summary>
    /// Returns an item's name in this player's library. Names in downloaded scenes contain the id of the player who built them.
    /// A known name isn't changed, even if its id isn't the current one: if the disk was full, the previous id was never saved.
    /// </summary>
    private static string GetLocalName(DIYObjectData data)
    {
        var type = (DiyObjectType)data.type;
        var name = data.name ?? "";
        var isKnown = type == DiyObjectType.PresetCharacter
            || DIYObjectLibrary.Instance is { } library && (library.IsPremadeObject(name) || library.HasGameObject(type, name));
        return isKnown ? name : $"{DIYObjectLibrary.GetNameWithoutDeviceId(name)}#{UserInfo.User_ID}";
    }

    /// <summary>
    /// Handles a record that couldn't be built. A half-built item is destroyed, so that it isn't saved beside the complete record.
    /// If the player has deleted the item for good, what it held is put down instead.
    /// </summary>
    private void HandleUnbuilt(BaseData record, SceneObject? incompleteItem)
    {
        if (incompleteItem?.Get<Serialized>() is not null) incompleteItem.Destroy();
        if (record.diyObjectData is { } diyData && WasDeleted(diyData)) recordsWithoutSnapPoint.AddRange(record.Held);
        else unbuilt.Add(record);
    }

    /// <summary>
    /// Whether the player has deleted an item for good, maybe in another place. Its record is then deleted, too.
    /// An item that is still in the player's library just can't be built at the moment, and its record is kept.
    /// </summary>
    private static bool WasDeleted(DIYObjectData diyData)
    {
        var type = (DiyObjectType)diyData.type;
        var name = diyData.name ?? "";
        if (DIYObjectLibrary.Instance?.HasGameObject(type, GetLocalName(diyData)) == true) return false;
        return type == DiyObjectType.PresetCharacter
            ? CreateCharacterFromBase.WasDeleted(name)
            : name.Contains('#') && DiyCreatorList.HasCreator(type);
    }

    /// <summary>Adds those of the records that couldn't be built to <see cref="UnresolvedRecords"/>, with their holder.</summary>
    private void KeepUnbuilt(IEnumerable<BaseData>? records, Component? holder)
    {
        foreach (var record in records ?? [])
            if (unbuilt.Remove(record)) UnresolvedRecords.Add(record, holder);
    }

    private static void RestoreGenerators(SceneObject item, BaseData baseData)
    {
        if (baseData.generatorData?.parts is { } parts)
            foreach (var part in item.AllBelow<Generator>(inactiveToo: true))
                if (parts.TryGetValue(part.Name, out var partData)) part.DeserializeData(partData);
        if (item.Get<Generator>() is not { } generator) return;
        if (baseData.generatorData is { } data) generator.DeserializeData(data);
        else Log.Error($"Found Generator Component in '{baseData.name}' prefab, but no data serialized for it!");
    }

    /// <summary>
    /// Moves items from snap points that no longer exist onto the surface of the same container.
    /// Older versions had a single snap point on plates; now items lie on them.
    /// </summary>
    private static void MoveFromMissingSnapPoints(SceneObject item, BaseData baseData)
    {
        if (baseData.snapPointData?.snapPointMap is not { Count: > 0 } saved || item.Get<Container>() is null
            || item.FindBelow<Surface>(inactiveToo: true) is not { } surface)
            return;
        var points = item.AllBelow<SnapPoint>(inactiveToo: true);
        var position = Vector2.Transform(
            new Vector2(surface.Collider.Bounds.Center.X, surface.GetTopEdge() + (Configuration.Instance?.baseDestinationOffset ?? 0)),
            item.FromWorld);
        foreach (var (name, pointData) in saved.ToArray())
        {
            if (points.Exists(point => point.Object.Name == name)) continue;
            saved.Remove(name);
            foreach (var record in pointData.snappablesData ?? [])
            {
                record.x = position.X;
                record.y = position.Y;
                (baseData.containerData ??= new ContainerData()).AddContainerData(record);
            }
        }
    }

    private IEnumerator<Wait> RestoreContents(SceneObject item, BaseData baseData)
    {
        if (item.Get<Door>() is { } door && baseData.doorData is { } doorData)
        {
            yield return StartRoutine(door.Deserialize(doorData, GetGameObject));
            KeepUnbuilt(
                doorData.containerData?.objects ?? doorData.randomItemContainerData?.objects,
                door.Object.FindBelow<Container>(inactiveToo: true));
            if (currentCharacter is not null) RememberFor(characterToDoorMap, currentCharacter, door);
            if (door.Object.FindBelow<Container>() is { } innerContainer) Remember(innerContainer);
        }
        if (item.Get<NewRandomItemContainer>() is { } randomItems && baseData.randomItemContainerData is { } randomData)
        {
            yield return StartRoutine(randomItems.Deserialize(randomData, GetGameObject));
            KeepUnbuilt(randomData.objects, randomItems);
            Remember(randomItems);
        }
        else if (item.Get<Container>() is { } container && baseData.containerData is { } containerData)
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

    private void RememberSnapPoints(SceneObject item, BaseData baseData)
    {
        if (baseData.snapPointData is not { } data) return;
        var ownPoint = item.Get<SnapPoint>();
        if (ownPoint is not null) snapPointDataCache[ownPoint] = data;
        if (data.snapPointMap is not { Count: > 0 } children) return;
        var points = item.AllBelow<SnapPoint>(inactiveToo: true);
        foreach (var (name, child) in children)
        {
            if (points.Find(point => point.Object.Name == name) is not { } point) recordsWithoutSnapPoint.AddRange(child.Held);
            else if (point != ownPoint) snapPointDataCache[point] = child;
        }
    }
}
