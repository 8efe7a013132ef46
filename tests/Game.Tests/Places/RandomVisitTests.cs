/*
 * Plays one place per seed with random input and checks it at regular intervals. PlayOnce makes
 * the moves, returns to the place when a move has led elsewhere, and closes all screens before it
 * looks for faults. A single Random decides on moves, pauses and restarts, so one more or one
 * fewer call to it changes the rest of the game for a given seed.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;
using Game.App.Touch;
using Game.Places;
using Game.Tests.Behaviours;

namespace Game.Tests.Places;

/// <summary>
/// Touches random items and buttons in all places. After all screens are closed, the place must be
/// playable and no item may hang in the air. After a restart, all items must still be there.
/// </summary>
public sealed class RandomVisitTests
{
    private const int Moves = 200;
    private const int MovesBetweenChecks = 20;
    private const int MaxOpenScreens = 20;

    /// <summary>
    /// A seed picks its place by the remainder, so with 30 places, seeds 3 and 33 would play in the
    /// same one.
    /// </summary>
    private static readonly string[] Places = [.. PlacesTests.All.Select(static row => row.Data)];

    [Fact]
    public void A_place_stays_playable_and_complete_after_random_input() =>
        RandomGames.Play(few: 1, many: 100, seed => PlayOnce(seed, Places[seed % Places.Length]));

    private static void PlayOnce(int seed, string place)
    {
        var random = new Random(seed);
        var moves = new List<string>();
        using var room = new Playroom(place, [Playroom.GameContent, .. BuiltInContent.Packs]);
        room.WaitForRoom();
        for (var move = 1; move <= Moves; move++)
        {
            moves.Add(MakeMove(room, random));
            // The pause is shorter than 0.6 seconds, so the next move may come while something is
            // still falling or opening.
            room.Run(random.NextDouble() * 0.6);
            if (Scenes.IsChanging || Scenes.Active.Name != place) GoBackTo(place, room);
            if (move % MovesBetweenChecks != 0) continue;
            CloseScreens(room);
            // Checked again, since Escape can leave the place, too.
            if (Scenes.IsChanging || Scenes.Active.Name != place) GoBackTo(place, room);
            var fault = FindFault(room);
            // Five moves from before the previous check are included, as a fault may have begun
            // there.
            var lastMoves = string.Join("\n      ", moves.TakeLast(MovesBetweenChecks + 5));
            Assert.True(fault is null, $"Game {seed}, move {move}, in {place}: {fault}\nafter {lastMoves}");
            // One check in four goes on to a restart, about 2.5 of the 10 in a game.
            if (random.Next(4) > 0) continue;
            Scenes.First<GameLogic>()!.SaveGameInOneFrame(); // saving gives each item its number
            // Inactive items may have been thrown away, and inactive characters sent home.
            var before = RandomPlayTests.GetItemIds(inactiveToo: false);
            room.Restart();
            room.Run(1);
            var after = RandomPlayTests.GetItemIds();
            // Additional items are allowed. If the message lists nothing as lost, a number occurs
            // twice.
            Assert.True(after.Distinct().Count() == after.Count && !before.Except(after).Any(), $"""
                Game {seed}, restart after move {move}, in {place}: lost {string.Join(", ", before.Except(after))}
                after {lastMoves}
                """);
        }
        Assert.Empty(room.Problems);
    }

    private static string? FindFault(Playroom room)
    {
        if (Foreground.IsTaken || Camera.CoveringScreens.Any) return "a screen lies over the place";
        if (InputHandler.Instance is not { EnableInputs: true }) return "the world can't be touched";
        return RandomPlayTests.FindLastingFault(room);
    }

    private static void CloseScreens(Playroom room)
    {
        room.Release();
        room.Run(0.5);
        // The limit ends the loop when a screen ignores Escape; FindFault then reports it.
        for (var closed = 0;
            closed < MaxOpenScreens && !Scenes.IsChanging && (AttentionQueue.IsTaken || IDialog.FindTopmost() is not null);
            closed++)
        {
            room.Press(Key.Escape);
            room.Run(1);
        }
        room.Run(2);
    }

    private static void GoBackTo(string place, Playroom room)
    {
        room.Release();
        room.Play($"scene {place}");
        room.WaitForRoom();
    }

    private static string MakeMove(Playroom room, Random random)
    {
        // One move in twelve is Escape; the others are split evenly between items and controls.
        if (random.Next(12) == 0)
        {
            room.Press(Key.Escape);
            return "Esc";
        }
        if (random.Next(2) == 0) return RandomPlayTests.Touch(room, random);
        var controls = TouchTargets.FindControls()
            .FindAll(static control => Camera.Main!.View.Contains(TouchTargets.GetMiddle(control.Object)));
        if (controls.Count == 0) return "";
        var chosen = controls[random.Next(controls.Count)];
        var at = Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(chosen.Object));
        room.Press(at);
        room.Run(0.05);
        // Every fourth press or so becomes a drag that is released away from the control.
        if (random.Next(4) == 0) room.MoveTo(at + new Vector2(random.Next(-300, 300), random.Next(-200, 200)));
        room.Run(0.05);
        room.Release();
        room.RunFrame();
        return $"press {chosen.Path}";
    }
}
