using System.Numerics;
using Engine.Objects;
using Game.App.Touch;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;

namespace Game.Characters;

/// <summary>Keeps each person in one room at a time. Nobody can be called into a room yet: people live where its first state puts them.</summary>
public sealed class CharacterSpawner : Component
{
    private const float SpawnDepth = -5;

    [Setup] private GameFabricator? gameFabricator;

    /// <summary>Everybody who could come.</summary>
    [Setup] public CharacterDataList? characters { get; private set; }

    [Setup] public GameConfig? gameConfig { get; private set; }

    /// <summary>Where everybody is, by name; empty for those who were taken out of their room.</summary>
    public static Dictionary<string, string> SpawnedCharactersMap { get; private set; } = [];

    public static void Deserialize(Dictionary<string, string>? map) => SpawnedCharactersMap = map ?? SpawnedCharactersMap;

    /// <summary>Those of the roster whom no record of the room placed. They stay where they are.</summary>
    public HashSet<string> SpawnRemainingCharacters() => [];

    public void FabricateCharacter(Character character, CharacterData characterData) => gameFabricator?.FabricateCreatedCharacters(character, characterData);

    /// <summary>One that a player made has come to life.</summary>
    public void OnCharacterCreated(SceneObject made)
    {
        if (made.Get<Character>() is { } character) OnCharacterSpawned(character, dragOnSpawning: false);
    }

    /// <param name="dragOnSpawning">Puts her under the finger at once.</param>
    public void OnCharacterSpawned(Character character, bool dragOnSpawning)
    {
        character.Object.Position = character.Object.Position with { Z = SpawnDepth };
        if (gameFabricator is not { state: GameFabricator.State.Idle or GameFabricator.State.Done } || character.Get<Draggable>() is not { } draggable) return;
        draggable.Spawned();
        draggable.Stabilize(unmute: false);
        if (InputHandler.Instance is { } input) input.EnableInputs = true;
        if (dragOnSpawning) DraggableSwapper.Swap(draggable);
    }
}
