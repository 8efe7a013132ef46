/*
 * Measures loading, saving, arranging, drawing and photographing one house at two amounts of
 * furniture. SetUp copies the furniture into the room, saves it and draws until the pictures are
 * there; the benchmarks then work on this one running scene. Load replaces the scene while the
 * window stays open, so the others look up their objects afresh on each run.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.Places;
using Game.Tests.Behaviours;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Benchmarks.WorldModel;

/// <summary>Opens, arranges, saves and photographs a player's house full of furniture. Needs a display.</summary>
[MemoryDiagnoser]
[SimpleJob(RunStrategy.Monitoring, warmupCount: 2, iterationCount: 8)]
public class OwnHouseBenchmark
{
    private const string House = "Serialized_DIY_House_EmptyHouse";

    private Playroom room = null!;
    private GameWindow window = null!;

    [Params(100, 300)]
    public int FurnitureCount { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        room = new Playroom(House, Repository.Find("build/content"));
        room.WaitForRoom();
        var furniture = Assets.GetAll<PreMadeDiyObjectsList>().SelectMany(static list => list.InGameObjectsTypeData)
            .Where(static type => type.diyObjectType == DiyObjectType.Furniture).ToList();
        for (var i = 0; i < FurnitureCount; i++)
        {
            // Spreads the pieces over x from -12 to 12.9 and five rows from y -2 to -4. Piece 7,
            // for example, gets 259 % 250 = 9, so x = 0.9 - 12 = -11.1, and y = -2 - 2 * 0.5 = -3.
            // Positions repeat after 250 pieces.
            var piece = Assets.Get<SceneObject>(furniture[i % furniture.Count].objectName)
                .Copy(new Vector3(i * 37 % 250 / 10f - 12, -2 - i % 5 * 0.5f, 0));
            piece.Active = true;
        }
        room.Run(2);
        // Until this save the copies exist only in the running scene, and Load would not measure a
        // furnished house.
        Save();
        window = new GameWindow(House, new Vector2(1280, 720));
        for (var frame = 0; frame < 100; frame++) Draw(); // until all pictures are loaded
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        window.Dispose();
        room.Dispose();
    }

    [Benchmark]
    public void Load()
    {
        Scenes.Load(House);
        room.RunFrame();
        room.WaitForRoom();
    }

    [Benchmark]
    public void Save() => Scenes.First<GameLogic>()!.SaveGameInOneFrame();

    /// <summary>Selects a piece of furniture and puts it down again.</summary>
    [Benchmark]
    public void Arrange()
    {
        var placer = Scenes.First<StaticObjectPlacer>()!;
        placer.ShowIntermediateSceneFor(Scenes.First<DIYStaticObject>()!.Object, isNew: false);
        room.RunFrame();
        placer.Confirm();
        room.RunFrame();
    }

    [Benchmark]
    public void Draw() => window.Draw();

    [Benchmark]
    public void TakePicture()
    {
        var camera = Camera.Main!;
        // Each run creates a new picture, which has to be destroyed or they would pile up during
        // the measurement.
        camera.Capture(960, 720, camera.View, withInterface: false).Destroy();
    }
}
