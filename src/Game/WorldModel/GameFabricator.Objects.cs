/*
 * Builds single things from their save records, together with what they contain. FabricateObject
 * gets the thing from CreateDiyObject or from a loaded template, then restores its base data,
 * generator and contents, and finally files its snap point data. Doors and containers get
 * GetGameObject as a callback, so nested things come back through FabricateObject. The results
 * collect in shared state: containers, draggables, snapPointDataCache and the maps per character.
 */
using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Objects;
using Game.Behaviours;
using Game.Characters;
using Game.Gallery;
using Game.WorldModel.Formats;

namespace Game.WorldModel;

// One thing at a time, with all that it holds.
public sealed partial class GameFabricator
{
    /// <summary>Builds a thing and answers exactly once: with it, or with nothing. One bad record costs no more than itself.</summary>
    public IEnumerator<Wait> FabricateObject(BaseData baseData, Action<SceneObject?> onFabricated)
    {
        SceneObject? thing = null;
        // Set as the last step, so that any earlier exit, by yield break or by an exception, makes
        // the finally block answer with null.
        var isWhole = false;
        try
        {
            if (baseData.diyObjectData is { } madeByPlayer) thing = CreateDiyObject(baseData, madeByPlayer);
            else if (FindTemplate(baseData) is { } load)
            {
                yield return load;
                thing = CopyTemplate(baseData, load.Result);
            }
            // Covers both a thing that couldn't be made and one without a Serialized component.
            if (thing?.Get<Serialized>() is null) yield break;
            thing.Get<Base>()?.Deserialize(baseData, refDictionary);
            RememberPlace(thing, baseData);
            RestoreGenerator(thing, baseData);
            // Waits for everything inside, at any depth, before the thing is reported as done.
            yield return StartRoutine(RestoreContents(thing, baseData));
            RememberSnapPoints(thing, baseData);
            if (thing.Get<Draggable>() is { } draggable) draggables.Add(draggable);
            isWhole = true;
        }
        finally { onFabricated(isWhole ? thing : null); }
    }

    public void GetGameObject(BaseData baseData, Action<SceneObject?> onCompleted) => StartRoutine(FabricateObject(baseData, onCompleted));

    /// <summary>The thing of that id if it is here already, else one that is built now.</summary>
    public void GetSnappable(BaseData? baseData, Action<Snappable?> onCompleted)
    {
        // A record without an id is answered with null, even if it could be built. In this case
        // and the next, the callback runs before the method returns.
        if (baseData?.refData?.id is not { } id) onCompleted(null);
        else if (GetSnappable(id) is { } known) onCompleted(known);
        else StartRoutine(FabricateObject(baseData, thing => onCompleted(thing?.Get<Snappable>())));
    }

    public Snappable? GetSnappable(string refID) => refDictionary.GetComponent<Snappable>(refID);

    private Load<SceneObject>? FindTemplate(BaseData baseData)
    {
        // A name that isn't in the list is never loaded. With no list at all, every name counts as
        // unknown.
        if (baseData.name is { } name && inGamePrefabs?.Contains(name) == true) return Assets.Template(name);
        Log.Error($"Could not find prefab for: '{baseData.name}'");
        return null;
    }

    /// <summary>
    /// Returns null when there is nothing to copy, which FabricateObject passes on as its answer.
    /// The copy gets depth 0, as the record has only x and y to place it.
    /// </summary>
    private static SceneObject? CopyTemplate(BaseData baseData, SceneObject? template)
    {
        // A player's own things can't be built without what the player chose.
        if (template?.Get<DIYObject>() is not null and not { IsInGame: true }) template = null;
        if (template is null)
        {
            Log.Error($"Could not find In-game prefab for: '{baseData.name}'");
            return null;
        }
        var thing = template.Copy(new Vector3(baseData.x, baseData.y, 0));
        thing.Active = true;
        return thing;
    }

    /// <summary>Builds what a player made, or a ready-made thing of such a kind.</summary>
    private static SceneObject? CreateDiyObject(BaseData baseData, DIYObjectData data)
    {
        // Without a library nothing counts as premade or as present, so the name gets our id and
        // the method then ends with null.
        var (type, library) = ((DiyObjectType)data.type, DIYObjectLibrary.Instance);
        // A room that comes from another player holds things under that player's id; here they are ours.
        if (type != DiyObjectType.PresetCharacter && library?.IsPremadeObject(data.name ?? "") != true)
            data.name = $"{DIYObjectLibrary.GetNameWithoutDeviceId(data.name ?? "")}#{UserInfo.User_ID}";
        // The new name was written into the record itself, so the lookup, Create and Deserialize
        // below all use the same one. A thing whose bare name is "chair" is looked up as "chair#"
        // followed by our id.
        var name = data.name ?? "";
        if (library?.HasGameObject(type, name) != true)
        {
            Log.Error($"Could not find '{name}' in DIYLibrary");
            return null;
        }
        if (DiyCreatorList.Create(type, name) is not { } thing)
        {
            Log.Info($"Could not create Diy Object '{name}' - ");
            return null;
        }
        thing.Position = new Vector3(baseData.x, baseData.y, data.z);
        thing.Active = true;
        thing.Get<DIYObject>()?.Deserialize(data);
        return thing;
    }

    /// <summary>
    /// A generator without data is logged and left as the template made it; the thing still counts
    /// as whole.
    /// </summary>
    private static void RestoreGenerator(SceneObject thing, BaseData baseData)
    {
        if (thing.Get<Generator>() is not { } generator) return;
        if (baseData.generatorData is { } data) generator.DeserializeData(data);
        else Log.Error($"Found Generator Component in '{baseData.name}' prefab, but no data serialized for it!");
    }

    /// <summary>
    /// The door and the container are handled independently, so a thing can have both. Each part
    /// needs its component and its data; if one of them is missing, that part is skipped without a
    /// message.
    /// </summary>
    private IEnumerator<Wait> RestoreContents(SceneObject thing, BaseData baseData)
    {
        if (thing.Get<Door>() is { } door && baseData.doorData is { } doorData)
        {
            yield return StartRoutine(door.Deserialize(doorData, GetGameObject));
            if (state == State.FabricatingCharacter) RememberFor(characterToDoorMap, door);
            // The same container may be reported again below or by its own record, which is why
            // Remember filters duplicates.
            if (door.Object.FindBelow<Container>() is { } behind) Remember(behind);
        }
        // Asked for first because a random container also passes as a Container. If it has no
        // random data, the plain branch can still take it.
        if (thing.Get<NewRandomItemContainer>() is { } randomItems && baseData.randomItemContainerData is { } randomData)
        {
            yield return StartRoutine(randomItems.Deserialize(randomData, GetGameObject));
            Remember(randomItems);
        }
        else if (thing.Get<Container>() is { } container && baseData.containerData is { } containerData)
        {
            yield return StartRoutine(container.Deserialize(containerData, GetGameObject));
            Remember(container);
        }
    }

    /// <summary>
    /// While characters are being fabricated, a container belongs to currentCharacter and stays out
    /// of the common list.
    /// </summary>
    private void Remember(Container container)
    {
        if (state == State.FabricatingCharacter) RememberFor(characterToContainerMap, container);
        else if (!containers.Contains(container)) containers.Add(container);
    }

    /// <summary>
    /// Only files the data by snap point. Just one level of children is matched; deeper records
    /// stay inside their parent's record.
    /// </summary>
    private void RememberSnapPoints(SceneObject thing, BaseData baseData)
    {
        if (baseData.snapPointData is not { } data) return;
        var own = thing.Get<SnapPoint>();
        if (own is not null) snapPointDataCache[own] = data;
        if (data.snapPointMap is not { Count: > 0 } children) return;
        var points = thing.AllBelow<SnapPoint>(inactiveToo: true);
        // Matches by object name and takes the first hit. If the record has "left" and "right" but
        // the thing has just a "left", one entry is stored and the other is passed over.
        foreach (var (name, child) in children)
            if (points.Find(point => point.Object.Name == name) is { } point && point != own) snapPointDataCache[point] = child;
    }
}
