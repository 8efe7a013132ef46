using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.Places;
using Game.Tests.Behaviours;
using Game.Tests.Gallery;
using Game.WorldModel;

namespace Game.Tests.Places;

/// <summary>
/// What this project does when it is started by hand and not by the test runner: plays the real game in a room, saves it as when the player
/// turns to another window, again and again, and says after each time that it is done. It is there to be killed.
/// </summary>
internal static class EndlessSaver
{
    public const string Room = "Serialized_Playroom";
    public const int Trays = 100;

    /// <summary>Trays that a kill leaves in the air before the fridge would fall into it when the room is built again.</summary>
    private const int FarFromFurniture = 100;

    private static void Main(string[] args)
    {
        if (args is [var data, var house])
        {
            HouseFetcher.Fetch(data, house);
            return;
        }
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = Room, DataFolder = args[0], ContentFolders = [Playroom.Folder("../Behaviours/playroom")] });
        game.RunUntil(static () => Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Running });
        var trays = Scenes.All<Draggable>().FindAll(static thing => thing.Name == "Tray");
        while (trays.Count < Trays) trays.Add(Assets.Get<SceneObject>("Tray").Copy().Get<Draggable>()!);

        var first = Math.Max(FarFromFurniture, Settings.GetInt("number") + 1);
        for (var number = first; number < first + 10_000; number++) // an end after all, in case nobody is left to kill it
        {
            // Every tray, the people and the settings tell which save they are of.
            foreach (var tray in trays) tray.Object.Position = tray.Object.Position with { X = number };
            CharacterSpawner.SpawnedCharactersMap["Ann"] = $"{number}";
            Settings.SetInt("number", number);
            game.Pause();
            game.Resume();
            Console.WriteLine(number);
        }
    }
}
