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
/// The entry point of this project when a test starts it as a process: plays a room, saves it again and again as when the player
/// switches to another window, and writes a line after each save, until the process is killed.
/// </summary>
internal static class EndlessSaver
{
    public const string Room = "Serialized_Playroom";
    public const int Trays = 100;

    /// <summary>
    /// The first position of the trays. Near the fridge, a tray in the air would end up inside it when the room is loaded.
    /// </summary>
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
        for (var number = first; number < first + 10_000; number++) // ends eventually, in case the test can't kill it any more
        {
            // Every tray, the characters and the settings record the number of the save.
            foreach (var tray in trays) tray.Object.Position = tray.Object.Position with { X = number };
            CharacterSpawner.SpawnedCharactersMap["Ann"] = $"{number}";
            Settings.SetInt("number", number);
            game.Pause();
            game.Resume();
            Console.WriteLine(number);
        }
    }
}
