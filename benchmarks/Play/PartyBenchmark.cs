/*
 * Opens a party room, copies characters into it and measures single frames. The case without
 * characters gives the cost of the room itself, to subtract from the other.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Content;
using Engine.Objects;
using Game.Characters;
using Game.Tests.Behaviours;

namespace Benchmarks.Play;

/// <summary>Runs a frame, without drawing, of a room full of characters that breathe, blink and fidget.</summary>
[MemoryDiagnoser]
public class PartyBenchmark
{
    /// <summary>
    /// Needs at least as many names as the largest CharacterCount; a name may occur twice.
    /// </summary>
    private static readonly string[] Names =
    [
        "Vessa", "Ro", "Ava", "Emma", "Lena", "Maya", "Mom", "Dad", "Grandma", "Grandpa", "Baby", "Vessa"
    ];

    private Playroom room = null!;

    /// <summary>The number of characters in the room.</summary>
    [Params(0, 12)]
    public int CharacterCount { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        room = new Playroom("Serialized_Party", Playroom.GetPath("../../tests/Game.Tests/Characters/party"), Playroom.GameContent);
        room.WaitForRoom();
        // Sets them in a row, 1.3 units apart, from x -7.5 to 6.8 for twelve.
        for (var i = 0; i < CharacterCount; i++) Assets.Get<SceneObject>(Names[i]).Copy(new Vector3(i * 1.3f - 7.5f, -3, 0));
        room.Run(3);
        // Stops rather than measure a room that is emptier or fuller than the parameter says.
        if (Scenes.All<Character>().Count != CharacterCount) throw new InvalidOperationException("Some characters are missing");
    }

    [GlobalCleanup]
    public void CleanUp() => room.Dispose();

    [Benchmark]
    public void Frame() => room.RunFrame();
}
