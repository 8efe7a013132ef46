/*
 * Lets a whole family play at random for several days, with a restart at the end of each.
 * PlayParty furnishes the room once, makes moves through RandomPlayTests and regularly looks for
 * items in a faulty state. Around each restart it compares two inventories, in which Describe
 * reduces every item to a text and a position. The seed determines the moves and the pauses, and
 * failure messages name it so that a game can be repeated.
 */
using System.Numerics;
using Engine.Objects;
using Game.Characters;
using Game.Kitchen.Meals;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Tests.Characters;

/// <summary>
/// Plays at random with the whole family, and restarts the game in between. No character
/// may hang in the air, and after each restart each character must still have its items.
/// </summary>
public sealed class LongPartyTests
{
    private const int Days = 6;
    private const int MovesADay = 40;
    private const int MovesBetweenChecks = 10;
    private const float PositionTolerance = 0.05f;

    /// <summary>
    /// Furniture comes first, then characters, then small things. Put waits after each one, so the
    /// later ones fall into a room where the earlier ones already stand.
    /// </summary>
    private static readonly (string Template, float X, float Y)[] InitialItems =
    [
        ("ChairLeft", -6, -4), ("Sofa", 3, -4.5f), ("Bed", -3, -2.6f), ("Table", 6, -4), ("MicStand", 0, -4), ("Fridge", 0, -2.5f),
        ("ToyBasket", -1, -4.6f),
        ("Grandma", -7, -3), ("Dad", -5, -3), ("Vessa", -3, -3), ("Maya", 2, -3), ("Baby", 4, -3), ("Ro", 6, -3),
        ("Cup", -4, -4), ("Plate", -2, -4), ("Apple", 0, -3), ("Milk", 1, -4), ("Crown", 3, -4), ("SunHat", 5, -3), ("Microphone", 7, -4),
        ("Teddy", -6, -4),
    ];

    [Fact]
    public void No_character_or_item_is_lost_over_days_of_random_play() => RandomGames.Play(few: 2, many: 100, PlayParty);

    private static void PlayParty(int seed)
    {
        var random = new Random(seed);
        using var room = new Playroom("Serialized_Party", Playroom.GetPath("party"), Playroom.GameContent);
        room.WaitForRoom();
        foreach (var (template, x, y) in InitialItems) room.Put(template, x, y);
        for (var day = 1; day <= Days; day++)
        {
            for (var move = 1; move <= MovesADay; move++)
            {
                var description = RandomPlayTests.Play(room, random);
                room.Run(random.NextDouble());
                if (move % MovesBetweenChecks != 0) continue;
                // FindFault demands that items have come to rest, so falls and animations get time
                // to end first.
                room.Run(4);
                Assert.True(
                    RandomPlayTests.FindFault() is null,
                    $"Party {seed}, day {day}, move {move} ({description}): {RandomPlayTests.FindFault()}");
                // Characters eat the food during play. Without a new apple, later moves could no
                // longer test eating.
                if (Scenes.All<Edible>().Count == 0) room.Put("Apple", 0, 0);
            }
            var before = GetInventory();
            room.Restart();
            room.Run(1);
            var after = GetInventory();
            var lost = FindMissing(before, after);
            var added = FindMissing(after, before);
            // The lengths are compared too because FindMissing overlooks lost duplicates: if two
            // equal entries become one, each still finds a match, but the lengths are 2 and 1.
            Assert.True(
                lost.Length + added.Length == 0 && before.Length == after.Length,
                $"Party {seed}, day {day}:\nlost:\n{string.Join('\n', lost)}\nnew:\n{string.Join('\n', added)}");
        }
        Assert.DoesNotContain(room.Problems, static line => !line.StartsWith("Greetings: Ann", StringComparison.Ordinal));
    }

    /// <summary>
    /// Returns each item with its holder or its position. A breathing character moves what it holds, so held items have no position here.
    /// </summary>
    private static (string Description, Vector2 Position)[] GetInventory() => [.. Scenes.All<Base>(inactiveToo: true).Select(Describe)];

    private static (string Description, Vector2 Position) Describe(Base item)
    {
        // The search begins at the parent, so a character isn't taken for its own holder.
        var holder = item.Object.Parent?.FindAbove<Character>()?.GetName();
        var point = item.Get<Snappable>()?.CurrentSnapPoint?.Object.Name;
        // Held items all get the position (0, 0), so their distance is 0 and the description alone
        // decides whether they match.
        return (
            $"{item.GetName()} {item.Get<Serialized>()?.GetID()} with {holder} on {point}",
            holder is null ? item.Object.RestPosition : default);
    }

    /// <summary>Returns the items that aren't among the others.</summary>
    private static (string Description, Vector2 Position)[] FindMissing(
        (string Description, Vector2 Position)[] items, (string Description, Vector2 Position)[] others) =>
    [
        .. items.Where(item =>
            !others.Any(other =>
                other.Description == item.Description && Vector2.Distance(other.Position, item.Position) < PositionTolerance))
    ];
}
