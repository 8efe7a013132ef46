using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Content;
using Engine.Objects;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Benchmarks.Play;

/// <summary>
/// Drops food on a heap of other food: every recipe is tried with each piece that it touches, and all food in the room is notified.
/// </summary>
public class DishBenchmark : PickUpBenchmark
{
    private const int TouchedFoods = 30;

    [Params(50, 200, 500)]
    public int FoodCount { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        Room = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        Room.WaitForRoom();
        Item = Room.Put("Apple", 0, -3).Get<Draggable>()!;
        Item.OnDraggedEndEvent += static (ref bool shouldFall) => shouldFall = false; // it has to be in place again for the next round
        var onion = Assets.Get<SceneObject>("Onion");
        for (var i = 0; i < FoodCount; i++)
            onion.Copy(i < TouchedFoods ? new Vector3(1, 1, 0) : new Vector3(i % 12 - 6, i / 12 % 4 - 4, 0));
        Room.Run(0.1);
    }
}
