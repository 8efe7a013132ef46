using System.Numerics;
using Engine.Objects;
using Game.App.Navigation;
using Game.Behaviours.Furniture;
using Game.Characters;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Places.Saving;

// Restores characters and the items that they hold.
public sealed partial class GameFabricator
{
    private const float Gap = 1.2f; // between two items of a deleted character

    private OrderedDictionary<Character, Vector2> characterToPositionMap = [];
    private OrderedDictionary<Character, List<Container>> characterToContainerMap = [];
    private OrderedDictionary<Character, List<Door>> characterToDoorMap = [];

    /// <summary>Items that were replaced by a character's saved ones. They are put down where the character is.</summary>
    private List<(Draggable Item, Character Holder)> replacedItems = [];

    /// <summary>The character whose items are being restored.</summary>
    private Character? currentCharacter;

    /// <summary>Restores what all characters hold and wear.</summary>
    public IEnumerator<Wait> FabricateCharacters(CharacterData? characterData)
    {
        if (characterData is null) yield break;
        if (gameConfig is { RequiresDespawn: true }) CharacterSpawner.Deserialize(characterData.characterToSceneMap);
        // A character may sit in a bag that another one holds, and exists only once that bag is restored.
        var restored = new HashSet<Character>();
        while (CharacterList.AllCharacters.FirstOrDefault(character => !character.IsDestroyed && !restored.Contains(character)) is { } next)
        {
            restored.Add(next);
            yield return StartRoutine(RestoreHeldItems(next, characterData));
        }
    }

    /// <summary>Restores the items of a character that appears during play, and those of the characters in its bags.</summary>
    public IEnumerator<Wait> FabricateCharacter(Character character, Action? onFabricated)
    {
        try
        {
            if (CharacterData is not { } characterData) yield break;
            MoveOffstage(character.Object); // loading the items can take several frames
            var characters = new HashSet<Character>();
            var held = new List<BaseData>();
            while (FindCharactersOn(character.Object, []).FirstOrDefault(holder => !characters.Contains(holder)) is { } next)
            {
                characters.Add(next);
                characterToContainerMap.Remove(next);
                characterToDoorMap.Remove(next);
                var records = characterData.GetHeldBy(next.GetName());
                yield return StartRoutine(LoadTemplates(records));
                var position = next.Object.LocalPosition;
                yield return StartRoutine(RestoreHeldItems(next, characterData));
                if (next != character) next.Object.LocalPosition = position;
                held.AddRange(records);
            }
            yield return StartRoutine(SpawnAll(characters.SelectMany(holder => characterToContainerMap.GetValueOrDefault(holder) ?? [])));
            RestoreDrawingOrder(held);
            foreach (var holder in characters) holder.InitializeSnapPoints();
            foreach (var door in characters.SelectMany(holder => characterToDoorMap.GetValueOrDefault(holder) ?? [])) door.Initialize();
        }
        finally { onFabricated?.Invoke(); }
    }

    /// <summary>
    /// Returns the character and all characters that sit in or on something it holds, even if that isn't attached to a snap point yet.
    /// </summary>
    /// <param name="searched">Everything searched so far. In a damaged save file, a character may hold the bag in which it sits.</param>
    private static IEnumerable<Character> FindCharactersOn(SceneObject holder, HashSet<SceneObject> searched) =>
        !searched.Add(holder) ? [] : holder.AllBelow<Character>(inactiveToo: true).Concat(
            holder.AllBelow<SnapPoint>(inactiveToo: true).SelectMany(static point => point.CurrentSnappables)
                .Where(static held => !held.IsDestroyed).SelectMany(held => FindCharactersOn(held.Object, searched)));

    public void FabricateCreatedCharacters(Character character, CharacterData characterData) =>
        StartRoutine(character.DeserializeRefs(characterData, GetSnappable));

    /// <summary>
    /// Moves everything that a deleted character was holding into this place's save file.
    /// The items appear in front of the furniture on the next visit.
    /// </summary>
    public void AdoptHeldItems(string characterName, Vector2 position)
    {
        foreach (var record in CharacterData?.GetHeldBy(characterName) ?? [])
        {
            record.x = position.X;
            record.y = World.GetBottomBelow(position.Y);
            UnresolvedRecords.Add(record, holder: null);
            position.X += Gap;
        }
        Get<GameSerializer>()?.RemoveHeldItems(characterName);
    }

    /// <summary>
    /// Whether a character is still where it was saved. It may have been built at another position already,
    /// or have left the bag of the character whose items are being restored.
    /// </summary>
    private bool IsStillThere(string name, Character? existing) =>
        currentCharacter is not null && gameConfig is { RequiresDespawn: true }
            ? CharacterLocations.IsStillInBag(name, currentCharacter, isBuilt: existing is not null)
            : existing is null;

    private IEnumerator<Wait> RestoreHeldItems(Character character, CharacterData characterData)
    {
        currentCharacter = character;
        try
        {
            MoveOffstage(character.Object);
            character.Object.Active = true;
            var held = characterData.snapPointDataMap?.GetValueOrDefault(character.GetName())?.snapPointMap ?? [];
            var points = character.Object.AllBelow<CharacterSnapPoint>(inactiveToo: true);
            MoveToFreeHands(character, held, points);
            var initialItems = points.SelectMany(static point => point.CurrentSnappables).ToList();
            yield return StartRoutine(character.DeserializeRefs(characterData, GetSnappable));
            foreach (var item in initialItems.Where(item => !points.Exists(point => point.Contains(item))))
                if (item.Alive()?.Get<Draggable>() is { } draggable) replacedItems.Add((draggable, character));
            foreach (var point in points) KeepUnbuilt(held.GetValueOrDefault(point.Name)?.snappablesData, point);
            yield return StartRoutine(RestoreSnapPoints());
        }
        finally { currentCharacter = null; }
    }

    /// <summary>
    /// Moves items from snap points that the character no longer has to a free hand. Items for which no hand is free stay in the save file.
    /// </summary>
    private void MoveToFreeHands(Character character, Dictionary<string, SnapPointData> held, List<CharacterSnapPoint> points)
    {
        foreach (var (name, data) in held.Where(entry => !points.Exists(point => point.Name == entry.Key)).ToArray())
        {
            held.Remove(name);
            if (points.Find(point => point is HoldPoint && !held.ContainsKey(point.Name)) is { } hand) held[hand.Name] = data;
            else foreach (var record in data.snappablesData ?? []) UnresolvedRecords.Add(record, character, name);
        }
    }

    private void RememberPosition(SceneObject item, BaseData baseData)
    {
        if (item.Get<Character>() is not { } character) return;
        characterToPositionMap[character] = new Vector2(baseData.x, baseData.y);
        MoveOffstage(item);
    }

    /// <summary>Keeps a character out of sight until everything that it holds is built.</summary>
    private void MoveOffstage(SceneObject character)
    {
        if (characterSpawnPosition is not null) character.Position = characterSpawnPosition.Position;
    }

    private static void RememberFor<T>(OrderedDictionary<Character, List<T>> map, Character holder, T held)
    {
        if (!map.TryGetValue(holder, out var list)) map[holder] = list = [];
        if (!list.Contains(held)) list.Add(held);
    }

    private IEnumerator<Wait> SpawnCharacterContainers()
    {
        foreach (var (character, held) in characterToContainerMap)
        {
            if (character.IsDestroyed) continue;
            character.Object.Active = true;
            yield return StartRoutine(SpawnAll(held));
            character.InitializeSnapPoints();
            yield return Wait.Frame;
            character.Object.Active = false;
        }
    }

    private void PlaceCharacters()
    {
        foreach (var character in CharacterList.AllCharacters.ToArray())
        {
            if (character.IsDestroyed) continue;
            Place(character);
            if (gameConfig is { RequiresDespawn: true } && CharacterLocations.IsInOtherPlace(character.GetName()))
                characterSpawner?.MarkAsSpawned(character.GetName());
        }
        foreach (var (item, holder) in replacedItems)
        {
            item.Object.Position = holder.Object.Position;
            item.Spawned(forceSetSpawned: true);
        }
    }

    /// <summary>Puts a character where it was saved, or hides it if it is in another place. Own scenes may contain any character.</summary>
    private void Place(Character character)
    {
        var isKnownHere = characterToPositionMap.TryGetValue(character, out var position);
        // Inside a container, positions are saved relative to it.
        if (isKnownHere)
        {
            character.Object.RestPosition = character.Object.Parent is { } parent
                ? Vector2.Transform(position, parent.RestToWorld)
                : GetPosition(position);
        }
        character.Object.Active = CharacterLocations.BelongsHere(character.GetName(), isKnownHere, IsBuilt);
        if (character.Object.Active && !PlaceName.Current.IsOwn)
        {
            CharacterLocations.MoveHere(character.GetName(), character.Carrier);
            characterSpawner?.OnCharacterSpawned(character, dragOnSpawning: true);
        }
        character.Get<Draggable>()?.Stabilize(unmute: true);
        character.Get<Base>()?.UpdateZIndex();
    }

    private bool IsBuilt(string name) => characterSpawner?.InGameCharacterMap.ContainsKey(name) == true;
}
