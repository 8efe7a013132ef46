/*
 * Checks that toys from a content pack outlive visits without that pack, and that a toy which
 * fails to save does not take others with it. The constructor writes a small pack with a robot to
 * a temporary folder. Visit and Start open games on the same data folder with changing content, so
 * a game finds what the one before it saved.
 */
using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.Behaviours.Snapping;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Formats;

namespace Game.Tests.WorldModel;

/// <summary>Toys that come with a pack, and toys that have a fault, cost neither themselves nor others.</summary>
public sealed class PackTests : IDisposable
{
    private static readonly string BuiltIn = Playroom.Folder("../Behaviours/playroom");

    /// <summary>
    /// A folder of its own for each test, holding both the pack and the saved data; Dispose deletes
    /// it with everything in it.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("pack").FullName;

    public PackTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "pack", "templates"));
        File.WriteAllText(Path.Combine(Pack, "templates", "pack.json"), """{ "Robot": { "extends": "movable" } }""");
    }

    private string Pack => Path.Combine(folder, "pack");

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>
    /// One robot stands free and one is in a basket, so both kinds of place are covered. Two visits
    /// without the pack follow each other because the second loads what the first has saved: the
    /// unknown toys must be carried along. The last visit shows that their return does not double
    /// them.
    /// </summary>
    [Fact]
    public void ToysOfAPackThatIsMissingForADayComeBackWithIt()
    {
        string[] withPack = [BuiltIn, Pack], withoutPack = [BuiltIn];
        Visit(withPack, static () => Put("Robot", 3, -3));
        Visit(withPack, static () => Put("Robot", 0, -2.2f), "drag Robot to Basket");
        Visit(withPack, static () => Assert.Equal(2, CountRobots()));
        Visit(withoutPack, static () => Assert.Equal(0, CountRobots()));
        Visit(withoutPack, static () => Assert.Equal(0, CountRobots()));
        Visit(withPack, static () => Assert.Equal(2, CountRobots()));
        Visit(withPack, static () => Assert.Equal(2, CountRobots()));
    }

    [Fact]
    public void AToyOfAPackThatCameDuringPlayIsStillThereAfterAVisitElsewhere()
    {
        using var game = Start([BuiltIn]);
        var load = Assets.AddPack(Pack);
        // The pack loads while frames run, and its template can be fetched only when that is done.
        game.RunUntil(() => load.IsDone);
        Put("Robot", 3, -3);
        game.Run(2);
        Scenes.First<GameLogic>()!.SaveGameInOneFrame();
        // Going to another room and back makes the game load the playroom anew within the same
        // session, from the save made just before.
        foreach (var place in new[] { "Serialized_Hall", "Serialized_Playroom" })
        {
            game.Play($"scene {place}");
            WaitForRoom(game);
        }
        Assert.Equal(1, CountRobots());
    }

    [Fact]
    public void OneToyThatCannotBeSavedCostsNoOther()
    {
        using var room = new Playroom("Serialized_Playroom");
        room.WaitForRoom();
        room.Put("Tray", 3, -3);
        // This cup throws as soon as its snap point is saved. The tray must still be there after
        // the restart.
        room.Put("Cup", -1, -2.5f, static cup => cup.Add<BrokenPoint>());
        room.Restart();
        Assert.Contains(Scenes.All<Draggable>(), static thing => thing.Name == "Tray");
    }

    private static int CountRobots() => Scenes.All<Draggable>(inactiveToo: true).Count(static thing => thing.Name == "Robot");

    private static void Put(string template, float x, float y) => Assets.Get<SceneObject>(template).Copy(new Vector3(x, y, 0)).Get<Draggable>()!.Spawned();

    /// <summary>
    /// Both conditions are needed: while scenes change, the game logic found could still be the one
    /// of the room being left. If there is none yet, the pattern does not match and the wait goes
    /// on.
    /// </summary>
    private static void WaitForRoom(HeadlessGame game) => game.RunUntil(static () => !Scenes.IsChanging && Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Running });

    /// <summary>
    /// The data folder is the same for each start within a test, and only the content folders
    /// differ.
    /// </summary>
    private HeadlessGame Start(string[] content)
    {
        var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Serialized_Playroom", ContentFolders = content, DataFolder = Path.Combine(folder, "data") });
        WaitForRoom(game);
        return game;
    }

    /// <summary>
    /// The act runs as soon as the room is ready, so its counts see what was loaded. The two
    /// seconds after it let new toys land before the walk drags them, and the next two let the
    /// dragged ones settle before the game quits.
    /// </summary>
    private void Visit(string[] content, Action act, string walk = "")
    {
        using var game = Start(content);
        act();
        game.Run(2);
        game.Play(walk);
        game.Run(2);
        game.Quit();
    }

    private sealed class BrokenPoint : SnapPoint
    {
        public override SnapPointData SerializeData(Func<Base, BaseData> getBaseData) => throw new InvalidOperationException("It has forgotten what it holds");
    }
}
