/*
 * Feeds a headless game with random input and stops after each block of moves to check that it
 * accepts input again in time, with two scenes alive. One generator per game makes the choices,
 * positions and pauses, so the seed in a failure message identifies the run. An added or reordered
 * dice call changes the moves that follow it.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.App;

namespace Game.Tests.App;

/// <summary>Presses, drags, double taps and Esc at any moment, also behind the curtain. Whatever happens, the game can be played on.</summary>
public sealed class RestlessChildTests
{
    private const int Moves = 300;
    private const int MovesBetweenChecks = 30;
    private const double LongestWait = 10;

    /// <summary>
    /// Setting the variable to any value, even "0", selects the long run.
    /// </summary>
    private static readonly int Games = Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 4 : 60;

    [Fact]
    public void The_game_never_goes_dead()
    {
        for (var seed = 1; seed <= Games; seed++) PlayOnce(seed);
    }

    private static void PlayOnce(int seed)
    {
        var dice = new Random(seed);
        // The first ".." cancels the name of this source file, the next three leave App,
        // Game.Tests and tests, which leads to the content folder beside tests.
        var content = BuiltInContent.Folder ?? Path.GetFullPath(Path.Combine(Here(), "../../../../content"));
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { ContentFolders = [content] });
        for (var move = 1; move <= Moves; move++)
        {
            Act(game, dice);
            if (move % MovesBetweenChecks != 0) continue;
            // A move may end with the pointer still down, so it is lifted before the check.
            game.Release();
            game.RunFrame();
            var where = $"game {seed}, move {move}, in {Scenes.Active}";
            try { game.RunUntil(() => game.Game.IsReadyForInput, LongestWait); }
            catch (TimeoutException) { Assert.Fail($"Nothing can be pressed any more: {where}"); }
            Assert.Equal(2, Scenes.Live.Count); // the one that is played, and what lasts
        }
        // The deep link in Act asks for a scene that doesn't exist, so complaints that name it are
        // expected.
        if (BuiltInContent.Folder is not null) Assert.DoesNotContain(game.Complaints, complaint => !complaint.Contains("Nowhere"));
    }

    private static void Act(HeadlessGame game, Random dice)
    {
        switch (dice.Next(8))
        {
            case 0:
                game.Play("key Escape");
                break;
            case 1:
                ProcessDeepLinkManager.Instance?.OpenDeepLink("brisklet://vessasworld?Serialized_Nowhere/");
                break;
            case 2 or 3:
                for (var tap = 0; tap < 2; tap++) Tap(game, Anywhere(dice));
                break;
            // Half of the moves end up here (4 to 7 of 0 to 7). One press in five isn't released
            // and carries over into the next move.
            default:
                game.Press(Anywhere(dice));
                game.RunFrame();
                if (dice.Next(3) == 0) game.MoveTo(Anywhere(dice));
                game.Run(dice.NextDouble() * 0.3);
                if (dice.Next(5) > 0) game.Release();
                break;
        }
        game.Run(dice.NextDouble() * 0.4);
    }

    private static void Tap(HeadlessGame game, Vector2 pixel)
    {
        game.Press(pixel);
        game.RunFrame();
        game.Release();
        game.RunFrame();
    }

    private static Vector2 Anywhere(Random dice) => new Vector2(dice.NextSingle(), dice.NextSingle()) * Screen.Size;

    /// <summary>
    /// The compiler fills in the path of the calling source file, so call this without an argument.
    /// </summary>
    private static string Here([CallerFilePath] string file = "") => file;
}
