/*
 * Stress test of the gallery: one player fills it, then a game for each seed taps random buttons
 * while the server is closed and opened again at the same address. PlayOnce drives a game,
 * MakeRandomMove chooses and taps, and Leave checks at intervals that the gallery can still be
 * left. The choices come from a Random made from the seed, and failures in Leave name seed and
 * move. The server is shared, so each game has to hand it on open.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;
using Game.Gallery;
using Game.GalleryClient;

namespace Game.Tests.Gallery;

/// <summary>
/// Presses random buttons of the gallery, and leaves it and returns, while the connection fails now and then.
/// </summary>
public sealed class RandomGalleryTests : GalleryTests
{
    private const int Moves = 200;
    private const int MovesBetweenChecks = 25;
    /// <summary>
    /// Has to be a multiple of MovesBetweenChecks, because the restart is reached only after a
    /// check: with 25 and 100, moves 100 and 200 restart the game.
    /// </summary>
    private const int MovesBetweenRestarts = 100;

    [Fact]
    public async Task The_gallery_can_be_closed_after_random_presses_and_lost_connections()
    {
        // Read before the first closing, so that Open can bring the server back where the games
        // expect it.
        var address = Server.Address;
        using (var game = new HeadlessGame(new DollsHouse(), OptionsFor("giver")))
        {
            game.Run(1);
            await FillGallery(game);
        }
        foreach (var seed in RandomGames.Games(few: 2, many: 30)) await PlayOnce(seed, address);
    }

    private async Task PlayOnce(int seed, string address)
    {
        var random = new Random(seed);
        var isOpen = true;
        using var game = new HeadlessGame(new DollsHouse(), OptionsFor($"child {seed}"));
        for (var move = 1; move <= Moves; move++)
        {
            // One move in 30 switches the connection, so about six or seven times in 200 moves.
            if (random.Next(30) == 0)
            {
                if (isOpen) await Server.DisposeAsync();
                else await Open(address);
                isOpen = !isOpen;
            }
            MakeRandomMove(game, random);
            game.Run(random.NextDouble() * 0.4);
            if (move % MovesBetweenChecks != 0) continue;
            Leave(game, $"game {seed}, move {move}, in {Scenes.Active}");
            if (move % MovesBetweenRestarts == 0) game.Restart();
        }
        // The next seed begins with isOpen = true and would otherwise close a closed server.
        if (!isOpen) await Open(address);
        Assert.Empty(game.Problems);
    }

    private static void MakeRandomMove(HeadlessGame game, Random random)
    {
        var buttons = Scenes.All<Button>().FindAll(static button => button.IsUsable);
        if (Scenes.First<OnlineGalleryGenerator>() is { } page)
        {
            // Mostly presses buttons of the gallery itself.
            if (random.Next(4) > 0)
            {
                // In three of four moves, only buttons below a gallery button or handler, or
                // outside the active scene, remain.
                buttons = buttons.FindAll(button =>
                    button.Object.FindAbove<ObjectGalleryButton>() is not null || button.Object.FindAbove<APIUIHandler>() is not null
                        || button.Object.Scene != Scenes.Active);
            }
            if (random.Next(6) == 0) page.Object.FindBelow<ScrollView>()!.NormalizedPosition = new Vector2(0, random.NextSingle());
        }
        else if (Scenes.Named("SharedScenesTab") is { } tab) buttons = [tab.Get<Button>()!];
        else if (Scenes.Active.Name == "Main" && Scenes.Named("ToScenes") is { } album) buttons = [album.Get<Button>()!];
        if (random.Next(12) == 0) game.Press(Engine.Input.Key.Escape);
        if (buttons.Count == 0) return;
        var button = buttons[random.Next(buttons.Count)].Object;
        // Next(3) gives 0 to 2, hence one to three taps. A tap or Escape may destroy the button,
        // so that is checked before each tap.
        for (var tap = random.Next(3); tap >= 0; tap--)
        {
            if (button.IsDestroyed) return;
            TouchTargets.Tap(game, Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(button)));
        }
    }

    private static void Leave(HeadlessGame game, string where)
    {
        try
        {
            game.RunUntil(() => game.Game.IsReadyForInput);
            for (var tries = 0; tries < 20 && Scenes.All<IDialog>().Exists(static dialog => dialog.IsOpen); tries++)
            {
                IDialog.FindTopmost()?.Close();
                game.Run(0.3);
            }
            game.RunUntil(static () => Scenes.Live.Count == 2 && !Foreground.IsTaken);
        }
        catch (TimeoutException) { Assert.Fail($"The gallery can't be left: {where}"); }
        // A card must not outlive its record, even after an interrupted download.
        foreach (var card in Caching.GetDownloadedScenesData())
        {
            Assert.True(
                UploadedObjectLibrary.IsDownloaded(card.scene_id, isScene: true),
                $"{card.display_name} is shown as downloaded, but isn't: {where}");
        }
    }
}
