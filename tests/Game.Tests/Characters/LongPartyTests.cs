using Engine.Objects;
using Game.Characters;
using Game.Kitchen.Meals;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Tests.Characters;

/// <summary>A child plays with the whole family for days. Nobody may hang in the air, and in the morning everybody still has what she had.</summary>
public sealed class LongPartyTests
{
    private const int Days = 6;
    private const int MovesADay = 40;
    private const int MovesBetweenChecks = 10;

    private static readonly (string Template, float X, float Y)[] Guests =
    [
        ("ChairLeft", -6, -4), ("Sofa", 3, -4.5f), ("Bed", -3, -2.6f), ("Table", 6, -4), ("MicStand", 0, -4), ("Fridge", 0, -2.5f), ("ToyBasket", -1, -4.6f),
        ("Grandma", -7, -3), ("Dad", -5, -3), ("Vessa", -3, -3), ("Maya", 2, -3), ("Baby", 4, -3), ("Ro", 6, -3),
        ("Cup", -4, -4), ("Plate", -2, -4), ("Apple", 0, -3), ("Milk", 1, -4), ("Crown", 3, -4), ("SunHat", 5, -3), ("Microphone", 7, -4), ("Teddy", -6, -4),
    ];

    [Fact]
    public void Nobody_is_lost_whatever_a_child_does()
    {
        Luck.Play(few: 2, many: 100, Celebrate);
    }

    private static void Celebrate(int seed)
    {
        var dice = new Random(seed);
        using var room = new Playroom("Serialized_Party", Playroom.Folder("party"), Playroom.GameContent);
        room.WaitForRoom();
        foreach (var (template, x, y) in Guests) room.Put(template, x, y);
        for (var day = 1; day <= Days; day++)
        {
            for (var move = 1; move <= MovesADay; move++)
            {
                var what = RandomPlayTests.Play(room, dice);
                room.Run(dice.NextDouble());
                if (move % MovesBetweenChecks != 0) continue;
                room.Run(4);
                Assert.True(RandomPlayTests.FindFault() is not { } fault, $"Party {seed}, day {day}, move {move} ({what}): {RandomPlayTests.FindFault()}");
                if (Scenes.All<Edible>().Count == 0) room.Put("Apple", 0, 0);
            }
            var before = Inventory();
            room.Restart();
            room.Run(1);
            var after = Inventory();
            Assert.True(before.SequenceEqual(after), $"Party {seed}, day {day}:\nlost:\n{string.Join('\n', before.Except(after))}\nnew:\n{string.Join('\n', after.Except(before))}");
        }
        Assert.DoesNotContain(room.Complaints, static line => !line.StartsWith("Greetings: Ann", StringComparison.Ordinal));
    }

    /// <summary>Everything, where it lies, and who has it. People breathe, so what they hold counts by its holder.</summary>
    private static string[] Inventory() => [.. Scenes.All<Base>(inactiveToo: true).Select(Describe).Order()];

    private static string Describe(Base thing)
    {
        var point = thing.Get<Snappable>()?.CurrentSnapPoint;
        var place = thing.Object.Parent?.FindAbove<Character>() is { } holder ? $"with {holder.GetName()}" : $"{thing.Object.Position.X:F1} {thing.Object.Position.Y:F1}";
        return $"{thing.GetName()} {thing.Get<Serialized>()?.GetID()} {place} on {point?.Object.Name}";
    }
}
