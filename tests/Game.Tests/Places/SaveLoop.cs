using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.Places;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Places;

/// <summary>
/// Runs the real game in a process of its own, so that a test can kill it. It saves again and again, as when the window loses the focus,
/// and prints a number after each save.
/// </summary>
internal static class SaveLoop
{
    public const string Room = "Serialized_Playroom";
    public const int Trays = 100;

    /// <summary>
    /// The first position of the trays. Near the fridge, a tray in the air would end up inside it when the room is loaded.
    /// </summary>
    private const int FarFromFurniture = 100;

    public static void Save(string folder)
    {
        using var game = new HeadlessGame(
            new DollsHouse(),
            new GameOptions { Scene = Room, DataFolder = folder, ContentFolders = [Playroom.GetPath("../Behaviours/playroom")] });
        game.RunUntil(static () => Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Running });
        var trays = Scenes.All<Draggable>().FindAll(static item => item.Name == "Tray");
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
