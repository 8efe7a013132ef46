using Engine.Objects;
using Game.Behaviours;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.WorldModel;

/// <summary>Whatever a child does before she leaves, tomorrow everything is there once, at its place, and can be played with.</summary>
public sealed class SavedPlayTests
{
    private const int Visits = 10;
    private const int MovesAVisit = 20;

    private static readonly int Games = Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 3 : 200;

    [Fact]
    public void NothingIsLostOrDoubledOvernight()
    {
        for (var seed = 1; seed <= Games; seed++) PlayOnce(seed);
    }

    private static void PlayOnce(int seed)
    {
        var dice = new Random(seed);
        using var room = new Playroom("Serialized_Playroom");
        room.WaitForRoom();
        RandomPlayTests.Furnish(room);
        foreach (var phone in Scenes.All<SnapToDefault>()) phone.Object.Destroy(); // it remembers its home for one visit only
        for (var visit = 1; visit <= Visits; visit++)
        {
            for (var move = 0; move < MovesAVisit; move++)
            {
                RandomPlayTests.Play(room, dice);
                room.Run(dice.NextDouble() * 0.5);
            }
            room.Run(3); // first of all: what falls is on its way to another place
            var before = Inventory();
            room.Restart();
            room.Run(1);
            var after = Inventory();
            Assert.True(before.SequenceEqual(after), $"Game {seed}, visit {visit}:\nlost:\n{string.Join('\n', before.Except(after))}\nnew:\n{string.Join('\n', after.Except(before))}");
            Assert.True(RandomPlayTests.FindFault() is not { } fault, $"Game {seed}, visit {visit}: {RandomPlayTests.FindFault()}");
        }
        Assert.All(room.Complaints, static line => Assert.StartsWith("Phone", line));
    }

    private static string[] Inventory() => [.. Scenes.All<Base>(inactiveToo: true).Select(static thing => $"{thing.Object.Path} {thing.Get<Serialized>()!.GetID()} {PlaceOf(thing)} {thing.Get<Draggable>()?.CurrentState}").Order()];

    /// <summary>What clicked into place glides there until it is near enough, with all that it holds; its point says more than its last digits.</summary>
    private static string PlaceOf(Base thing) =>
        thing.Get<Snappable>()?.CurrentSnapPoint is { } point ? $"{point}" : $"{thing.Object.LocalPosition.X:F2} {thing.Object.LocalPosition.Y:F2}";
}
