using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Content;
using Engine.Objects;
using Game.Characters;
using Game.Tests.Behaviours;

namespace Benchmarks.Play;

/// <summary>A frame of a room full of people who breathe, blink and fidget, without drawing.</summary>
[MemoryDiagnoser]
public class PartyBenchmark
{
    private static readonly string[] Family = ["Vessa", "Ro", "Ava", "Emma", "Lena", "Maya", "Mom", "Dad", "Grandma", "Grandpa", "Baby", "Vessa"];

    private Playroom room = null!;

    /// <summary>Twelve stand in the room, or nobody does.</summary>
    [Params(0, 12)]
    public int People { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        room = new Playroom("Serialized_Party", Playroom.Folder("../../tests/Game.Tests/Characters/party"), Playroom.GameContent);
        room.WaitForRoom();
        for (var i = 0; i < People; i++) Assets.Get<SceneObject>(Family[i]).Copy(new Vector3(i * 1.3f - 7.5f, -3, 0));
        room.Run(3);
        if (Scenes.All<Character>().Count != People) throw new InvalidOperationException("Somebody is missing");
    }

    [GlobalCleanup]
    public void CleanUp() => room.Dispose();

    [Benchmark]
    public void Frame() => room.RunFrame();
}
