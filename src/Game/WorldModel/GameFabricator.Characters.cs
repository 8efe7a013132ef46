/*
 * Gives characters the things the save data says they hold, and decides who is visible in a scene.
 * FabricateCharacters brings them in one by one and lets each ask for its things through
 * GetSnappable; containers and doors built meanwhile can be filed under currentCharacter.
 * SpawnCharacterContainers, InitializeDoorsOf and PlaceCharacters later work from the maps filled
 * that way. FabricateCharacter takes a single character through references, containers and snap
 * points in one routine.
 */
using System.Numerics;
using Engine.Objects;
using Game.Behaviours;
using Game.Characters;
using Game.WorldModel.Formats;

namespace Game.WorldModel;

// People, and what they hold.
public sealed partial class GameFabricator
{
    private OrderedDictionary<Character, Vector2> characterToPositionMap = [];
    private OrderedDictionary<Character, List<Container>> characterToContainerMap = [];
    private OrderedDictionary<Character, List<Door>> characterToDoorMap = [];
    /// <summary>
    /// Set by BringIn and read by RememberFor, so characters have to be handled one after another
    /// for their things to be filed correctly.
    /// </summary>
    private Character? currentCharacter;

    /// <summary>What everybody holds and wears.</summary>
    public IEnumerator<Wait> FabricateCharacters(CharacterData? characterData)
    {
        if (characterData is null) yield break;
        if (gameConfig is { RequiresDespawn: true }) CharacterSpawner.Deserialize(characterData.characterToSceneMap);
        // Loops over a copy, since the routine waits between characters and the list may change
        // meanwhile. That is also why IsGone is tested at each turn.
        foreach (var character in CharacterList.allCharacters.ToArray())
        {
            if (character.IsGone) continue;
            BringIn(character);
            yield return StartRoutine(character.DeserializeRefs(characterData, GetSnappable));
        }
    }

    /// <summary>What one person holds who comes in during play.</summary>
    public IEnumerator<Wait> FabricateCharacter(Character character, Action? onFabricated)
    {
        try
        {
            // The finally block runs on this exit too, so the caller gets its answer even without
            // data.
            if (CharacterData is null) yield break;
            BringIn(character);
            // Starts empty, so that the loop below spawns the containers found in this run and
            // none from an earlier one.
            characterToContainerMap = [];
            yield return StartRoutine(character.DeserializeRefs(CharacterData, GetSnappable));
            foreach (var container in characterToContainerMap.GetValueOrDefault(character) ?? []) yield return StartRoutine(Spawn(container, static () => { }));
            yield return StartRoutine(RestoreSnapPoints());
            character.InitializeSnapPoints();
        }
        finally { onFabricated?.Invoke(); }
    }

    /// <summary>
    /// Returns without waiting for the routine. It skips BringIn, so currentCharacter stays as it
    /// was.
    /// </summary>
    public void FabricateCreatedCharacters(Character character, CharacterData characterData) => StartRoutine(character.DeserializeRefs(characterData, GetSnappable));

    private void BringIn(Character character)
    {
        currentCharacter = character;
        if (characterSpawnPosition is not null) character.Object.Position = characterSpawnPosition.Position;
        character.Object.Active = true;
    }

    private void RememberPlace(SceneObject thing, BaseData baseData)
    {
        if (thing.Get<Character>() is not { } character) return;
        // The saved place is just noted here and applied in Place. Until then the character waits
        // at the spawn position, if there is one.
        characterToPositionMap[character] = new Vector2(baseData.x, baseData.y);
        if (characterSpawnPosition is not null) thing.Position = characterSpawnPosition.Position;
    }

    /// <summary>
    /// Does nothing before the first BringIn. A thing that is reported twice for the same character
    /// is kept once.
    /// </summary>
    private void RememberFor<T>(OrderedDictionary<Character, List<T>> map, T held)
    {
        if (currentCharacter is null) return;
        if (!map.TryGetValue(currentCharacter, out var list)) map[currentCharacter] = list = [];
        if (!list.Contains(held)) list.Add(held);
    }

    /// <summary>
    /// Characters are active while their containers spawn and hidden again a frame later;
    /// PlaceCharacters decides who is shown. The map must not change while this waits, or the
    /// enumeration throws.
    /// </summary>
    private IEnumerator<Wait> SpawnCharacterContainers()
    {
        foreach (var (character, held) in characterToContainerMap)
        {
            if (character.IsGone) continue;
            character.Object.Active = true;
            foreach (var container in held) yield return StartRoutine(Spawn(container, static () => { }));
            character.InitializeSnapPoints();
            yield return Wait.Frame;
            character.Object.Active = false;
        }
    }

    private void InitializeDoorsOf(HashSet<string> names)
    {
        foreach (var (character, doors) in characterToDoorMap)
            if (!character.IsGone && names.Contains(character.GetName())) doors.ForEach(static door => door.Initialize());
    }

    /// <summary>
    /// Names in remaining are hidden without a call to Place, so they don't claim this scene in
    /// SpawnedCharactersMap.
    /// </summary>
    private void PlaceCharacters(HashSet<string> remaining, CharacterSpawner? spawner)
    {
        var scene = Scenes.Active.Name;
        var isOwnScene = scene.StartsWith(GameSerializer.DIY_SCENE_PREFIX, StringComparison.Ordinal);
        foreach (var character in CharacterList.allCharacters.ToArray())
        {
            if (character.IsGone) continue;
            character.Object.Active = !remaining.Contains(character.GetName()) && Place(character, scene, isOwnScene, spawner);
        }
    }

    /// <summary>Puts her where she was; false when she lives elsewhere by now.</summary>
    private bool Place(Character character, string scene, bool isOwnScene, CharacterSpawner? spawner)
    {
        var isHere = characterToPositionMap.TryGetValue(character, out var place);
        if (isHere)
        {
            character.Object.Active = true;
            character.Object.Position = new Vector3(place, 0);
        }
        if (!isOwnScene)
        {
            // The first scene to ask gets the character. If she has no entry, she is added under
            // this scene and is here; if her entry names another scene, the result is false and
            // the caller hides her again, even if she was just moved to a saved place.
            isHere = CharacterSpawner.SpawnedCharactersMap.TryAdd(character.GetName(), scene) || CharacterSpawner.SpawnedCharactersMap[character.GetName()] == scene;
            if (!isHere) return false;
            character.Object.Active = true;
            spawner?.OnCharacterSpawned(character, dragOnSpawning: true);
        }
        character.Get<Draggable>()?.Stabilize(unmute: false);
        character.Get<Base>()?.UpdateZIndex();
        return isHere;
    }
}
