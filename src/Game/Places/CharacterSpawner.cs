using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.App.Touch;
using Game.Characters;
using Game.Diy.Imaging;
using Game.Picker;
using Game.Picker.People;
using Game.Places.Saving;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.Places;

/// <summary>
/// Brings characters into the open place and sends them away. <see cref="CharacterLocations"/> records where they are.
/// </summary>
public sealed class CharacterSpawner : Component
{
    public const string CHARACTER_PICKER_LAYER_NAME = "ObjectPicker";

    private const float SpawnDepth = -5;

    [Setup] private Vector2 spawnPositionOffset;
    [Setup] private Vector2 spawnPositionRandomness;
    [Setup] private GameFabricator? gameFabricator;
    [Setup] private string sortingLayer = World.SELECTED_SORTING_LAYER; // while the character moves back to the picker

    private readonly Dictionary<string, Character> inGameCharacterMap = [];
    private readonly Dictionary<string, Character> characterIdToPrefabMap = [];
    private readonly Dictionary<string, DiyObjectType> diyCharacterTypeMap = []; // only characters made by players
    private readonly HashSet<Character> observedCharacters = []; // characters for whose drags ReturnToPicker is already called
    private readonly HashSet<string> spawningInProgressCharacters = []; // characters whose held items are still being loaded
    private ObjectPicker? objectPicker;

    /// <summary>All characters that can be called.</summary>
    [Setup] public CharacterDataList? characters { get; private set; }

    [Setup] public GameConfig? gameConfig { get; private set; }

    /// <summary>The saved location of each character. Only <see cref="CharacterLocations"/> reads and changes the entries.</summary>
    public static Dictionary<string, string> SpawnedCharactersMap { get; private set; } = [];

    /// <summary>All characters that have appeared since the place was opened, including those hidden again.</summary>
    public IReadOnlyDictionary<string, Character> InGameCharacterMap => inGameCharacterMap;

    public IReadOnlyDictionary<string, Character> CharacterIdToPrefabMap => characterIdToPrefabMap;

    /// <summary>Whether any character has been called, but doesn't hold all of its items yet.</summary>
    public bool IsSpawning => spawningInProgressCharacters.Count > 0;

    protected override void OnCreated()
    {
        foreach (var template in characters?.AllCharacters ?? []) AddTemplate(template);
        characters?.OnDownloadedCharacterAddedEvent += AddTemplate;
        Character.OnEnabledEvent += OnCharacterEnabled;
        Character.OnDisabledEvent += OnCharacterDisabled;
        ObjectPicker.onRemoveDeletedCharacterEvent += RemoveCharacter;
        ObjectCreator.OnObjectCreatedEvent += OnCharacterCreated;
        objectPicker = ObjectPicker.CharacterInstance;
        objectPicker?.Initialize(ShowOrHideCharacter);
        ObjectPicker.ObjectInstance?.Initialize(null);
    }

    protected override void OnDestroyed()
    {
        characters?.OnDownloadedCharacterAddedEvent -= AddTemplate;
        Character.OnEnabledEvent -= OnCharacterEnabled;
        Character.OnDisabledEvent -= OnCharacterDisabled;
        ObjectPicker.onRemoveDeletedCharacterEvent -= RemoveCharacter;
        ObjectCreator.OnObjectCreatedEvent -= OnCharacterCreated;
    }

    public static void Deserialize(Dictionary<string, string>? map) => SpawnedCharactersMap = map ?? SpawnedCharactersMap;

    /// <summary>
    /// Hides a character that is here and shows one that is in no place.
    /// A character in another place is only removed from there; the next call shows it.
    /// </summary>
    /// <param name="characterId">The character's full name.</param>
    /// <param name="dragOnSpawning">Whether the character appears under the finger instead of falling into the middle of the view.</param>
    public void ShowOrHideCharacter(string characterId, bool dragOnSpawning, bool shouldPlaySpawnAnimation)
    {
        if (IsBeingSpawned(characterId) || RemoveFromOtherPlace(characterId)) return;
        if (GetSpawnedActiveCharacter(characterId) is { } spawnedCharacter)
        {
            RemoveFromPlace(spawnedCharacter);
            return;
        }
        CharacterLocations.MoveHere(characterId);
        // Building takes time, in which a second tap can begin. Its finger must not drag the character, and so return it to the picker.
        dragOnSpawning &= Pointer.IsDown;
        if (inGameCharacterMap.GetValueOrDefault(characterId).Alive() is { } hiddenCharacter)
        {
            if (hiddenCharacter.Object.Parent is not null) TakeOut(hiddenCharacter);
            SpawnCharacter(hiddenCharacter, dragOnSpawning, shouldPlaySpawnAnimation);
        }
        else if (CreateCharacter(characterId) is { } character)
            StartRoutine(SpawnWithHeldItems(character, characterId, dragOnSpawning, shouldPlaySpawnAnimation));
    }

    /// <summary>Removes a character from this place, with everything it holds.</summary>
    public void RemoveFromPlace(Character character)
    {
        if (character.IsDestroyed || !character.Object.Active) return;
        TakeOut(character);
        CharacterLocations.SendHome(character.GetName());
        character.Object.Active = false;
        // Characters in a closed bag were inactive before, so they don't report that they are leaving.
        foreach (var carried in character.Object.AllBelow<Character>(inactiveToo: true))
            objectPicker.Alive()?.OnCharacterDisabled(carried.GetName());
    }

    /// <summary>
    /// Deletes a character for good. The items it holds stay in this place; if it isn't here now, they appear on the next visit.
    /// </summary>
    public void DeleteCharacter(string characterId, Action delete)
    {
        // Written separately, the items could be lost with the character if the process is killed in between.
        DataFile.WriteTogether(() =>
        {
            if (inGameCharacterMap.GetValueOrDefault(characterId).Alive() is null)
                gameFabricator?.AdoptHeldItems(characterId, GetPositionInView());
            delete();
            Scenes.First<GameLogic>()?.SaveDuringPlay();
        });
    }

    /// <summary>Detaches a character from its seat, its activity and all fingers, and draws it in front of the character picker.</summary>
    public void Detach(Character character)
    {
        character.Get<Draggable>()?.DetachAndDisable();
        character.Get<Base>()?.SetSortingLayer(sortingLayer);
    }

    /// <summary>Takes a character out of its seat or bag, before it is hidden or moved.</summary>
    public void TakeOut(Character character)
    {
        Detach(character);
        character.Get<Base>()?.SetSortingLayer(World.ForegroundSortingLayer);
    }

    /// <summary>Moves a character that was released over the picker into view, as if it had been called by a tap.</summary>
    public void BringIntoView(string characterId)
    {
        if (GetSpawnedActiveCharacter(characterId) is not { } character
            || character.Get<Draggable>() is not { CanBeDragged: true } draggable)
            return;
        TakeOut(character);
        FreePlaceFinder.PlaceInView(character.Object, new Vector3(GetPositionInView(), 0));
        draggable.Fall();
    }

    /// <summary>Whether the character, or one that carries it, has been called, but doesn't hold all of its items yet.</summary>
    public bool IsBeingSpawned(string characterId) =>
        CharacterLocations.FollowCarriers(characterId).Any(spawningInProgressCharacters.Contains);

    /// <summary>Whether the character is in this place, even if a closed door hides it.</summary>
    public bool HasSpawnedCharacter(string characterId) => GetSpawnedActiveCharacter(characterId) is not null;

    /// <summary>Returns the position on the floor below the middle of the view.</summary>
    public (float X, float Y) GetFloorInView()
    {
        var position = GetPositionInView();
        return (position.X, World.GetBottomBelow(position.Y));
    }

    public Character? GetSpawnedActiveCharacter(string characterId) =>
        inGameCharacterMap.GetValueOrDefault(characterId).Alive() is { } character && !IsHidden(character) ? character : null;

    /// <summary>Makes the character's picker button pale, since the character is already in this or another place.</summary>
    public void MarkAsSpawned(string characterName) => objectPicker.Alive()?.OnCharacterEnabled(characterName);

    public void FabricateCharacter(Character character, CharacterData characterData) =>
        gameFabricator?.FabricateCreatedCharacters(character, characterData);

    /// <summary>Adds a character that a player made from photos to the picker.</summary>
    public void OnCharacterCreated(DiyObjectType diyObjectType, Picture displayImage, string objectName, string displayName)
    {
        if (!DiyObjectTypeHelper.IsCharacter(diyObjectType) || characterIdToPrefabMap.ContainsKey(objectName)) return;
        diyCharacterTypeMap[objectName] = diyObjectType;
        objectPicker.Alive()?.OnCharacterCreated(diyObjectType, displayImage, objectName, displayName);
    }

    /// <summary>Registers a character made by a player that has just been created in the scene.</summary>
    public void OnCharacterCreated(SceneObject createdObject)
    {
        if (createdObject.Get<Character>() is not { } character || createdObject.Get<DIYObject>() is not { } diyObject
            || characterIdToPrefabMap.ContainsKey(diyObject.Name))
            return;
        if (diyObject.Type == DiyObjectType.PresetCharacter) AddPresetCharacter(character);
        else
        {
            if (diyObject.CustomDisplayTexture is { } picture)
                OnCharacterCreated(diyObject.Type, picture, diyObject.Name, diyObject.DisplayName);
            inGameCharacterMap.TryAdd(diyObject.Name, character);
        }
        OnCharacterSpawned(character, dragOnSpawning: false);
    }

    /// <summary>Adds a character that a player assembled from the game's own parts to the picker.</summary>
    public void AddPresetCharacter(Character character)
    {
        diyCharacterTypeMap[character.GetName()] = DiyObjectType.PresetCharacter;
        objectPicker.Alive()?.OnCharacterCreated(character);
    }

    /// <param name="dragOnSpawning">Whether to put the character under the finger at once.</param>
    public void OnCharacterSpawned(Character character, bool dragOnSpawning)
    {
        character.Object.Position = character.Object.Position with { Z = SpawnDepth };
        if (gameFabricator is not { state: GameFabricator.State.Idle or GameFabricator.State.Done }
            || character.Get<Draggable>() is not { } draggable)
            return;
        draggable.Spawned();
        draggable.Stabilize(unmute: false);
        InputHandler.Instance?.EnableInputs = true;
        if (dragOnSpawning) DraggableSwapper.Swap(draggable);
    }

    /// <summary>Removes a character that a player has deleted for good from all lists.</summary>
    /// <param name="characterName">The character's name without the id of its maker, followed by "#".</param>
    public void RemoveCharacter(string characterName)
    {
        foreach (var name in inGameCharacterMap.Keys.Where(IsDeletedCharacter).ToArray()) inGameCharacterMap.Remove(name);
        CharacterLocations.Forget(IsDeletedCharacter);

        // Excludes the game's own characters and those that still have a picker button, since several makers may use the same name.
        bool IsDeletedCharacter(string name) =>
            !characterIdToPrefabMap.ContainsKey(name)
            && objectPicker.Alive()?.CharacterPickerButtons.Any(button => button.objectName == name) != true
            && DIYObjectLibrary.GetNameWithoutDeviceId(name) + ObjectPickerConstants.DOWNLOADED_OBJECT_DELIMITTER == characterName;
    }

    [Operation]
    public void RemoveFromInGameCharacters(Character character) => inGameCharacterMap.Remove(character.GetName());

    /// <summary>Whether the character, or one that holds the bag in which it sits, isn't in this place.</summary>
    private static bool IsHidden(Character character) =>
        character.Object.AllAbove<Character>(inactiveToo: true).Exists(static carrier => !carrier.Object.Active);

    private void AddTemplate(Character template) => characterIdToPrefabMap[template.GetName()] = template;

    /// <summary>Removes a character from another place. Returns false if it isn't in one.</summary>
    private bool RemoveFromOtherPlace(string characterId)
    {
        if (gameConfig is not { RequiresDespawn: true } || !CharacterLocations.IsInOtherPlace(characterId)) return false;
        // The character may also sit in the bag of one that is hidden in this place.
        if (inGameCharacterMap.GetValueOrDefault(characterId).Alive() is { } hiddenCharacter) RemoveFromPlace(hiddenCharacter);
        CharacterLocations.CallAway(characterId);
        objectPicker.Alive()?.OnCharacterRemovedElsewhere(characterId);
        return true;
    }

    private Character? CreateCharacter(string characterId) =>
        (diyCharacterTypeMap.TryGetValue(characterId, out var type)
            ? DiyCreatorList.Create(type, characterId)
            : characterIdToPrefabMap.GetValueOrDefault(characterId)?.Object.Copy())?.Get<Character>();

    /// <summary>
    /// Rebuilds everything that a character holds before showing it. Items that aren't rebuilt would be missing from the next save.
    /// </summary>
    private IEnumerator<Wait> SpawnWithHeldItems(
        Character character, string characterId, bool dragOnSpawning, bool shouldPlaySpawnAnimation)
    {
        inGameCharacterMap[characterId] = character;
        spawningInProgressCharacters.Add(characterId);
        try
        {
            if (gameFabricator is not null) yield return gameFabricator.StartRoutine(gameFabricator.FabricateCharacter(character, null));
        }
        finally { spawningInProgressCharacters.Remove(characterId); }
        if (!character.IsDestroyed) SpawnCharacter(character, dragOnSpawning, shouldPlaySpawnAnimation);
    }

    private void SpawnCharacter(Character character, bool dragOnSpawning, bool shouldPlaySpawnAnimation)
    {
        var isHeld = dragOnSpawning && Pointer.IsDown;
        character.Object.Position = new Vector3(isHeld ? GetPositionUnderFinger(character) : GetPositionInView(), 0);
        character.Object.Active = true;
        if (!isHeld) FreePlaceFinder.PlaceInView(character.Object, character.Object.Position);
        // Some characters get their name only when they are activated. Those in a closed bag stay inactive.
        foreach (var carried in character.Object.AllBelow<Character>(inactiveToo: true)) MarkAsSpawned(carried.GetName());
        if (shouldPlaySpawnAnimation) character.PlaySpawnAnimation();
        OnCharacterSpawned(character, isHeld);
        if (!isHeld) character.Get<Draggable>()?.Fall();
        if (character.Get<Base>() is not { } characterBase) return;
        characterBase.TurnOnZIndexAutoSort();
        characterBase.UpdateZIndex();
    }

    private Vector2 GetPositionInView() =>
        (Camera.Main?.Object.Position.Flat() ?? default) + spawnPositionOffset
            + new Vector2((GameRandom.Shared.NextSingle() * 2 - 1) * spawnPositionRandomness.X, 0);

    /// <summary>
    /// Returns a position at which the finger holds the character where it touched its picture in the picker.
    /// If the finger has left the picture, the nearest part of the body counts.
    /// </summary>
    private Vector2 GetPositionUnderFinger(Character character)
    {
        var finger = InputHandler.Instance?.CurrentTouchPosition ?? default;
        if (objectPicker.Alive()?.GetSilhouette(character.GetName())?.CharacterGO.Alive() is not { } preview) return finger;
        var grip = Vector2.Transform(finger, preview.FromWorld);
        if (character.Get<Box>()?.RestBounds is { } body)
            grip = Vector2.Clamp(grip, body.Min - character.Object.Position.Flat(), body.Max - character.Object.Position.Flat());
        return finger - grip;
    }

    private void OnCharacterEnabled(Character character)
    {
        if (character.FindAbove<CharacterPickerButton>() is not null) return;
        inGameCharacterMap[character.GetName()] = character;
        if (observedCharacters.Add(character) && character.Get<Draggable>() is { } draggable)
            draggable.OnDraggedEndEvent += (ref bool shouldFall) => ReturnToPicker(character, ref shouldFall);
        MarkAsSpawned(character.GetName());
    }

    private void OnCharacterDisabled(Character character)
    {
        // Characters behind a closed door, or in a place that is being closed, stay registered.
        if (IsHidden(character)) objectPicker.Alive()?.OnCharacterDisabled(character.GetName());
    }

    /// <summary>
    /// Returns a character to the picker if the finger that dragged it was lifted over the picker.
    /// </summary>
    private void ReturnToPicker(Character character, ref bool shouldFall)
    {
        if (Camera.Main is not { } camera || InputHandler.Instance is not { } input) return;
        Span<Hit> hits = new Hit[1];
        if (Space.FindAt(
            new Vector3(input.CurrentTouchPosition, camera.Object.Position.Z), hits, LayerMask.Of(CHARACTER_PICKER_LAYER_NAME)) == 0)
            return;
        if (objectPicker.Alive() is not { } picker || hits[0].Collider?.FindAbove<ObjectPicker>() != picker) return;
        if (picker.GetSilhouette(character.GetName()) is not { } button) return;
        shouldFall = false;
        character.Get<Base>()?.SetSortingLayer(sortingLayer);
        picker.ShowCharacter(button);
        button.LerpCharacter(character, button, this);
    }
}
