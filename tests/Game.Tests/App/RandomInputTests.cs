using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Touch;
using Game.Guided.FirstVisits;
using Game.Tests.Behaviours;
using Game.UserScenes;

namespace Game.Tests.App;

/// <summary>
/// Presses, drags, swipes, taps twice and hits Esc at any moment, also behind the
/// loading screen, on a network that fails now and then. The game must stay playable.
/// </summary>
public sealed class RandomInputTests
{
    private const int Moves = 300;
    private const int MovesBetweenChecks = 30;
    private const double PlayableTimeout = 10;
    private const double MaxActionDuration = 0.7; // a button may be disabled while its action runs
    private const double BuildDuration = 1; // a building plot is disabled until its house stands
    private const string MissingScene = "Serialized_Nowhere";
    // The game also reports this for places whose content pack FlakyNetwork only claims to have loaded.
    private const string MissingSceneError = "There is no scene";

    [Fact]
    public void The_game_stays_playable_after_random_input_on_an_unreliable_network() => RandomGames.Play(few: 4, many: 60, PlayOnce);

    private static void PlayOnce(int seed)
    {
        var random = new Random(seed);
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent] });
        var network = new FlakyNetwork();
        AddressableDownloader.Network = network;
        for (var move = 1; move <= Moves; move++)
        {
            network.IsDown = random.Next(4) == 0;
            MakeRandomMove(game, random);
            if (move % MovesBetweenChecks != 0) continue;
            game.Release();
            game.RunFrame();
            var where = $"game {seed}, move {move}, in {Scenes.Active}";
            try { game.RunUntil(() => IsPlayable(game), PlayableTimeout); }
            catch (TimeoutException) { Assert.Fail($"Nothing can be pressed any more: {where}"); }
            foreach (var dialog in Scenes.All<IDialog>().Where(static dialog => dialog.IsOpen)) dialog.Close();
            game.Run(MaxActionDuration);
            Assert.Equal(2, Scenes.Live.Count); // the current scene, and the one that is never unloaded
            if (FindStuckButton() is not null) game.Run(BuildDuration);
            if (FindStuckButton() is { } stuck) Assert.Fail($"{stuck} can't be pressed any more: {where}");
        }
        if (BuiltInContent.Folder is not null) Assert.DoesNotContain(game.Problems, static problem => !problem.Contains(MissingSceneError));
    }

    private static bool IsPlayable(HeadlessGame game) => game.Game.IsReadyForInput
        && (Foreground.IsTaken || IsGuideActive || InputHandler.Instance is null or { EnableInputs: true });

    /// <summary>
    /// Whether a guide is talking or a tutorial is running. Both continue after a tap, so the player isn't stuck.
    /// </summary>
    private static bool IsGuideActive =>
        TouchTargets.FindControls().Exists(static button => button.Name is "Anywhere" or "Enough")
            || Scenes.All<FTUEInstruction>().Exists(static step => step.isInProgress);

    /// <summary>
    /// Returns the path of a button that is disabled for no reason, or null. Buttons
    /// of locked rooms and of places that aren't available yet are always disabled.
    /// </summary>
    private static string? FindStuckButton() =>
        Scenes.All<Button>().Find(static button =>
            button is { Enabled: true, Interactable: false } && button.Object.Child("Badge/Soon")?.Active != true
                && button.Object.Child("Locked")?.Active != true)?.Path;

    private static void MakeRandomMove(HeadlessGame game, Random random)
    {
        switch (random.Next(12))
        {
            case 0:
                game.Play("key Escape");
                break;
            case 1:
                ProcessDeepLinkManager.Instance?.OpenDeepLink($"brisklet://vessasworld?{MissingScene}/");
                break;
            case 2 or 3:
                for (var tap = 0; tap < 2; tap++) TouchTargets.Tap(game, TouchTargets.RandomPixel(random));
                break;
            case 4:
                if (Scenes.First<SceneNavigator>() is { } navigator) navigator.LoadScene(MissingScene);
                break;
            case 5 or 6 or 7:
                if (Scenes.All<Button>().FindAll(static button => button.IsUsable) is { Count: > 0 } buttons)
                    TouchTargets.Tap(game, Camera.Main!.WorldToScreen(GetMiddle(buttons[random.Next(buttons.Count)])));
                break;
            case 8:
                Swipe(game, TouchTargets.RandomPixel(random), TouchTargets.RandomPixel(random), random.Next(1, 6));
                break;
            default:
                game.Press(TouchTargets.RandomPixel(random));
                game.RunFrame();
                if (random.Next(3) == 0) game.MoveTo(TouchTargets.RandomPixel(random));
                game.Run(random.NextDouble() * 0.3);
                if (random.Next(5) > 0) game.Release();
                break;
        }
        game.Run(random.NextDouble() * 0.4);
    }

    private static void Swipe(HeadlessGame game, Vector2 from, Vector2 to, int frames)
    {
        game.Press(from);
        for (var frame = 1; frame <= frames; frame++)
        {
            game.RunFrame();
            game.MoveTo(Vector2.Lerp(from, to, (float)frame / frames));
        }
        game.RunFrame();
        game.Release();
    }

    private static Vector2 GetMiddle(Button button) =>
        button.Get<Engine.Physics.Collider>() is { } area
            ? area.Bounds.Center
            : TouchTargets.GetMiddle(button.Object);
}
