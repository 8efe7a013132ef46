using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Touch;
using Game.Characters;
using Game.Diy.Imaging;
using Game.Picker;
using Game.Picker.People;
using Game.Places.Saving;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;

namespace Game.Places;

/// <summary>
/// Brings people into the place that is open, and sends them home. Everybody is in one place only; in scenes that players built, everybody may be as well.
/// </summary>
public sealed class CharacterSpawner : Component
{
    public const string CHARACTER_PICKER_LAYER_NAME = "ObjectPicker";

    private const float SpawnDepth = -5;

    [Setup] private Vector2 spawnPositionOffset;
    [Setup] private Vector2 spawnPositionRandomness;
    [Setup] private GameFabricator? gameFabricator;
    [Setup] private string sortingLayer = World.SELECTED_SORTING_LAYER; // of somebody who slides home

    private readonly Dictionary<string, Character> inGameCharacterMap = [];
    private readonly Dictionary<string, Character> characterIdToPrefabMap = [];
    private readonly Dictionary<string, DiyObjectType> diyCharacterTypeMap = []; // those whom players made
    private readonly HashSet<Character> minded = []; // looked after when they are let go over the page of people
    private readonly HashSet<string> spawningInProgressCharacters = []; // their things are still being brought
    private ObjectPicker? objectPicker;

    /// <summary>Everybody who could come.</summary>
    [Setup] public CharacterDataList? characters { get; private set; }

    [Setup] public GameConfig? gameConfig { get; private set; }

    /// <summary>Where everybody is, by name; empty for those who were called home from elsewhere.</summary>
    public static Dictionary<string, string> SpawnedCharactersMap { get; private set; } = [];

    /// <summary>Who has been here since the place was opened, hidden or not.</summary>
    public IReadOnlyDictionary<string, Character> InGameCharacterMap => inGameCharacterMap;

    public IReadOnlyDictionary<string, Character> CharacterIdToPrefabMap => characterIdToPrefabMap;

    protected override void OnCreated()
    {
        foreach (var template in characters?.Everybody ?? []) Meet(template);
        characters?.OnArrivedEvent += Meet;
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
        characters?.OnArrivedEvent -= Meet;
        Character.OnEnabledEvent -= OnCharacterEnabled;
        Character.OnDisabledEvent -= OnCharacterDisabled;
        ObjectPicker.onRemoveDeletedCharacterEvent -= RemoveCharacter;
        ObjectCreator.OnObjectCreatedEvent -= OnCharacterCreated;
    }

    public static void Deserialize(Dictionary<string, string>? map) => SpawnedCharactersMap = map ?? SpawnedCharactersMap;

    /// <summary>
    /// Whoever is here goes home; whoever is nowhere comes. Somebody who is in another place is only called home from there: she can come the next time.
    /// </summary>
    /// <param name="characterId">Her whole name.</param>
    /// <param name="dragOnSpawning">She comes out under the finger, if there still is one. Otherwise she falls into the middle of the view.</param>
    /// <param name="shouldPlaySpawnAnimation">She comes in with a hop.</param>
    public void ShowOrHideCharacter(string characterId, bool dragOnSpawning, bool shouldPlaySpawnAnimation)
    {
        if (spawningInProgressCharacters.Contains(characterId) || CallHomeFromElsewhere(characterId)) return;
        if (GetSpawnedActiveCharacter(characterId) is { } here)
        {
            TakeHome(here);
            return;
        }
        if (inGameCharacterMap.GetValueOrDefault(characterId).Alive() is { } hidden) Appear(hidden, dragOnSpawning, shouldPlaySpawnAnimation);
        else if (Make(characterId) is { } character) StartRoutine(ComeWithHerThings(character, characterId, dragOnSpawning, shouldPlaySpawnAnimation));
    }

    /// <summary>She is gone from this place, with all that she holds.</summary>
    public void TakeHome(Character character)
    {
        if (character.IsGone || !character.Object.Active) return;
        LiftHome(character);
        character.Get<Base>()?.SetSortingLayer(World.ForegroundSortingLayer);
        if (!PlaceName.Here.IsOwn) SpawnedCharactersMap.Remove(character.GetName());
        character.Object.Active = false;
    }

    /// <summary>Throws somebody away for good. What she holds stays here: if she lives elsewhere, it is there when this place is opened again.</summary>
    public void SayFarewell(string characterId, Action throwAway)
    {
        // Apart, a killed game could lose it together with her.
        DataFile.WriteTogether(() =>
        {
            if (inGameCharacterMap.GetValueOrDefault(characterId).Alive() is null) gameFabricator?.Inherit(characterId, InView());
            throwAway();
            Scenes.First<GameLogic>()?.SaveInPassing();
        });
    }

    /// <summary>She leaves her seat, whatever she was doing, and every finger's reach. She is drawn before the page that she goes to.</summary>
    public void LiftHome(Character character)
    {
        character.Get<Draggable>()?.Withdraw();
        character.Get<Base>()?.SetSortingLayer(sortingLayer);
    }

    /// <summary>Whoever was pulled out of her cell and let go over the page was wanted all the same: she comes down in view, as after a tap.</summary>
    public void BringIntoView(string characterId)
    {
        if (GetSpawnedActiveCharacter(characterId) is not { } character || character.Get<Draggable>() is not { CanBeDragged: true } draggable) return;
        LiftHome(character);
        character.Get<Base>()?.SetSortingLayer(World.ForegroundSortingLayer);
        Arrival.Put(character.Object, new Vector3(InView(), 0));
        draggable.Fall();
    }

    /// <summary>She is here, though perhaps behind a closed door.</summary>
    public bool HasSpawnedCharacter(string characterId) => GetSpawnedActiveCharacter(characterId) is not null;

    public Character? GetSpawnedActiveCharacter(string characterId) =>
        inGameCharacterMap.GetValueOrDefault(characterId).Alive() is { Object.Active: true } character ? character : null;

    /// <summary>Her cell is pale: she is somewhere, here or elsewhere.</summary>
    public void ShowAsOut(string characterName) => objectPicker.Alive()?.OnCharacterEnabled(characterName);

    public void FabricateCharacter(Character character, CharacterData characterData) => gameFabricator?.FabricateCreatedCharacters(character, characterData);

    /// <summary>Somebody can be called whom a player made from photos.</summary>
    public void OnCharacterCreated(DiyObjectType diyObjectType, Picture displayImage, string objectName, string displayName)
    {
        if (!DiyObjectTypeHelper.IsCharacter(diyObjectType) || characterIdToPrefabMap.ContainsKey(objectName)) return;
        diyCharacterTypeMap[objectName] = diyObjectType;
        objectPicker.Alive()?.OnCharacterCreated(diyObjectType, displayImage, objectName, displayName);
    }

    /// <summary>One that a player made has come to life.</summary>
    public void OnCharacterCreated(SceneObject made)
    {
        if (made.Get<Character>() is not { } character || made.Get<DIYObject>() is not { } diyObject || characterIdToPrefabMap.ContainsKey(diyObject.Name)) return;
        if (diyObject.Type == DiyObjectType.PresetCharacter) AddPresetCharacter(character);
        else
        {
            if (diyObject.CustomDisplayTexture is { } picture) OnCharacterCreated(diyObject.Type, picture, diyObject.Name, diyObject.DisplayName);
            inGameCharacterMap.TryAdd(diyObject.Name, character);
        }
        OnCharacterSpawned(character, dragOnSpawning: false);
    }

    /// <summary>Somebody can be called whom a player put together from the game's own clothes.</summary>
    public void AddPresetCharacter(Character character)
    {
        diyCharacterTypeMap[character.GetName()] = DiyObjectType.PresetCharacter;
        objectPicker.Alive()?.OnCharacterCreated(character);
    }

    /// <param name="dragOnSpawning">Puts her under the finger at once.</param>
    public void OnCharacterSpawned(Character character, bool dragOnSpawning)
    {
        character.Object.Position = character.Object.Position with { Z = SpawnDepth };
        if (gameFabricator is not { state: GameFabricator.State.Idle or GameFabricator.State.Done } || character.Get<Draggable>() is not { } draggable) return;
        draggable.Spawned();
        draggable.Stabilize(unmute: false);
        InputHandler.Instance?.EnableInputs = true;
        if (dragOnSpawning) DraggableSwapper.Swap(draggable);
    }

    /// <summary>A player threw somebody away for good.</summary>
    /// <param name="characterName">Her own name and "#", whether a maker's id follows there or not.</param>
    public void RemoveCharacter(string characterName)
    {
        foreach (var name in inGameCharacterMap.Keys.Where(IsHers).ToArray()) inGameCharacterMap.Remove(name);
        // A new one of that name shall not be looked for where the old one was.
        foreach (var name in SpawnedCharactersMap.Keys.Where(IsHers).ToArray()) SpawnedCharactersMap.Remove(name);

        // Whoever still has a cell stays, whatever her name began with; so do the game's own people.
        bool IsHers(string name) => !characterIdToPrefabMap.ContainsKey(name) && objectPicker.Alive()?.CharacterPickerButtons.Any(button => button.objectName == name) != true
            && DIYObjectLibrary.GetNameWithoutDeviceId(name) + ObjectPickerConstants.DOWNLOADED_OBJECT_DELIMITTER == characterName;
    }

    [Operation]
    public void RemoveFromInGameCharacters(Character character) => inGameCharacterMap.Remove(character.GetName());

    private void Meet(Character template) => characterIdToPrefabMap[template.GetName()] = template;

    /// <summary>She lives elsewhere: this tap only calls her home from there.</summary>
    private bool CallHomeFromElsewhere(string characterId)
    {
        if (PlaceName.Here.IsOwn || gameConfig is not { RequiresDespawn: true }) return false;
        if (SpawnedCharactersMap.GetValueOrDefault(characterId) is not { Length: > 0 } home || home == PlaceName.Here.Scene) return false;
        SpawnedCharactersMap[characterId] = "";
        objectPicker.Alive()?.OnCharacterCalledHome(characterId);
        return true;
    }

    private Character? Make(string characterId) =>
        (diyCharacterTypeMap.TryGetValue(characterId, out var type) ? DiyCreatorList.Create(type, characterId) : characterIdToPrefabMap.GetValueOrDefault(characterId)?.Object.Copy())?.Get<Character>();

    /// <summary>Whoever came without what she holds would lose it with the next save.</summary>
    private IEnumerator<Wait> ComeWithHerThings(Character character, string characterId, bool dragOnSpawning, bool shouldPlaySpawnAnimation)
    {
        inGameCharacterMap[characterId] = character;
        spawningInProgressCharacters.Add(characterId);
        try { if (gameFabricator is not null) yield return gameFabricator.StartRoutine(gameFabricator.FabricateCharacter(character, null)); }
        finally { spawningInProgressCharacters.Remove(characterId); }
        if (!character.IsGone) Appear(character, dragOnSpawning, shouldPlaySpawnAnimation);
    }

    private void Appear(Character character, bool dragOnSpawning, bool shouldPlaySpawnAnimation)
    {
        var isHeld = dragOnSpawning && Pointer.IsDown;
        character.Object.Position = new Vector3(isHeld ? UnderFinger(character) : InView(), 0);
        character.Object.Active = true;
        if (!isHeld) Arrival.Put(character.Object, character.Object.Position);
        ShowAsOut(character.GetName()); // some get their name only after they came to life
        if (shouldPlaySpawnAnimation) character.PlaySpawnAnimation();
        OnCharacterSpawned(character, isHeld);
        if (!isHeld) character.Get<Draggable>()?.Fall();
        if (!PlaceName.Here.IsOwn)
            foreach (var person in character.Object.AllBelow<Character>()) SpawnedCharactersMap[person.GetName()] = PlaceName.Here.Scene; // with her comes who sits in her basket
        if (character.Get<Base>() is not { } its) return;
        its.TurnOnZIndexAutoSort();
        its.UpdateZIndex();
    }

    private Vector2 InView() =>
        (Camera.Main?.Object.Position.Flat() ?? default) + spawnPositionOffset + new Vector2((Chance.Dice.NextSingle() * 2 - 1) * spawnPositionRandomness.X, 0);

    /// <summary>She grows out of her cell: the finger has her where it touched her likeness, or by what is nearest to it if it has left that.</summary>
    private Vector2 UnderFinger(Character character)
    {
        var finger = InputHandler.Instance?.CurrentTouchPosition ?? default;
        if (objectPicker.Alive()?.GetSilhouette(character.GetName())?.CharacterGO.Alive() is not { } likeness) return finger;
        var grip = Vector2.Transform(finger, likeness.FromWorld);
        if (character.Get<Box>()?.RestBounds is { } body) grip = Vector2.Clamp(grip, body.Min - character.Object.Position.Flat(), body.Max - character.Object.Position.Flat());
        return finger - grip;
    }

    private void OnCharacterEnabled(Character character)
    {
        if (character.FindAbove<CharacterPickerButton>() is not null) return;
        inGameCharacterMap[character.GetName()] = character;
        if (minded.Add(character) && character.Get<Draggable>() is { } draggable) draggable.OnDraggedEndEvent += (ref bool shouldFall) => ReturnToPicker(character, ref shouldFall);
        ShowAsOut(character.GetName());
    }

    private void OnCharacterDisabled(Character character)
    {
        // When a door is closed over her, or the place is left, she is still here.
        if (!character.Object.Active) objectPicker.Alive()?.OnCharacterDisabled(character.GetName());
    }

    /// <summary>Whoever is let go over the page of people goes home. What counts is where the finger is, not where her feet are.</summary>
    private void ReturnToPicker(Character character, ref bool shouldFall)
    {
        if (Camera.Main is not { } camera || InputHandler.Instance is not { } input) return;
        Span<Hit> hits = new Hit[1];
        if (Space.Look(new Vector3(input.CurrentTouchPosition, camera.Object.Position.Z), hits, LayerMask.Of(CHARACTER_PICKER_LAYER_NAME)) == 0) return;
        if (objectPicker.Alive() is not { } page || hits[0].Collider?.FindAbove<ObjectPicker>() != page) return;
        if (page.GetSilhouette(character.GetName()) is not { } button) return;
        shouldFall = false;
        character.Get<Base>()?.SetSortingLayer(sortingLayer);
        page.ShowCharacter(button);
        button.LerpCharacter(character, button, this);
    }
}
