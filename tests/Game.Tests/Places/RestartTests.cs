/*
 * Plays seeded random moves in one place, lets it settle, and describes its items before and after
 * a restart as records keyed by their saved ids. Two records match if their positions nearly agree
 * and all their other values are equal, so a property added to the record is compared without
 * further code. The descriptions are read from the running scene through static lookups, so the
 * first one must be complete before the room restarts. A failure lists the changed items and the
 * moves that led there.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.App.Touch;
using Game.Characters;
using Game.Places;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Tests.Places;

/// <summary>
/// Compares places after random play with what a restart makes of them. A difference means that something was in a wrong state before,
/// such as a toy that didn't react to taps any more, or that it wasn't restored.
/// </summary>
public sealed class RestartTests
{
    private const int Moves = 25;
    private const float PositionTolerance = 0.05f;

    /// <summary>
    /// The seed modulo the number of places picks one of these, so consecutive seeds go through the
    /// places in turn.
    /// </summary>
    private static readonly string[] Places = [.. PlacesTests.All.Select(static row => row.Data)];

    [Fact]
    public void A_restart_changes_nothing_after_random_play() =>
        RandomGames.Play(few: 3, many: 200, seed => PlayOnce(seed, Places[seed % Places.Length]));

    private static void PlayOnce(int seed, string place)
    {
        // Moves and pauses draw from this one generator, so an additional draw anywhere changes
        // everything that follows for the same seed.
        var random = new Random(seed);
        var moves = new List<string>();
        using var room = new Playroom(place, [Playroom.GameContent, .. BuiltInContent.Packs]);
        room.WaitForRoom();
        for (var move = 0; move < Moves; move++)
        {
            moves.Add(random.Next(8) == 0 ? CallOrSendHome(random) : RandomPlayTests.Play(room, random));
            room.Run(random.NextDouble());
        }
        room.Run(5);
        var before = DescribeItems();
        room.Restart();
        room.Run(1);
        var after = DescribeItems();
        // Only ids found on both sides are compared, so an item that vanishes or appears doesn't
        // fail this test.
        var changes = before.Keys.Intersect(after.Keys).Where(id => !before[id].Matches(after[id]))
            .Select(id => $"{before[id]}\n-> {after[id]}");
        Assert.True(!changes.Any(), $"In {place}:\n{string.Join('\n', changes)}\nafter {string.Join("\n      ", moves)}");
    }

    private static string CallOrSendHome(Random random)
    {
        var people = Scenes.First<CharacterSpawner>()!;
        var person = people.CharacterIdToPrefabMap.Keys.ElementAt(random.Next(people.CharacterIdToPrefabMap.Count));
        people.ShowOrHideCharacter(person, dragOnSpawning: false, shouldPlaySpawnAnimation: true);
        return $"call {person}, or send them home";
    }

    /// <summary>
    /// Describes furniture, items and characters by their ids. Leaves out what is behind doors, since some doors close at a restart.
    /// </summary>
    private static Dictionary<string, Item> DescribeItems() =>
        Scenes.All<Base>().Where(static item => item.Get<Serialized>() is not null && !Covers.IsCovered(item.Object.Parent))
            .ToDictionary(static item => item.Get<Serialized>()!.GetID(), static item => Describe(item.Object));

    private static Item Describe(SceneObject item)
    {
        // The snap point takes precedence over the parent as the holder.
        var holder = item.Get<Snappable>()?.CurrentSnapPoint?.Object ?? item.Parent;
        var isHeld = holder?.FindAbove<Character>() is not null; // position and layer then depend on the character's pose
        return new Item(item.Name, isHeld ? default : item.RestPosition, holder?.FindAbove<Base>()?.Name)
        {
            Size = MathF.Round(MathF.Abs(item.Scale.Y), 2),
            Layer = isHeld ? null : (item.Get<SortingGroup>() ?? (Layered?)item.FindBelow<Sprite>())?.Layer,
            State = item.Get<Draggable>()?.CurrentState,
            ReactsToTaps = item.Get<Tappable>()?.IsEnabled,
            HasRipples = item.Child("Ripple") is not null,
            FreeSnapPoints = item.AllBelow<SnapPoint>().Count(static point => point.IsAvailable && point.FindAbove<ICover>() is null),
        };
    }

    private sealed record Item(string Name, Vector2 Position, string? Holder)
    {
        public float Size { get; init; }
        public string? Layer { get; init; }
        public Draggable.State? State { get; init; }
        public bool? ReactsToTaps { get; init; }
        public bool HasRipples { get; init; }
        public int FreeSnapPoints { get; init; }

        /// <summary>
        /// Taking over the other position leaves record equality to check the rest. Items 0.03
        /// apart match, items 0.06 apart don't.
        /// </summary>
        public bool Matches(Item other) =>
            Vector2.Distance(Position, other.Position) < PositionTolerance && this with { Position = other.Position } == other;
    }
}
