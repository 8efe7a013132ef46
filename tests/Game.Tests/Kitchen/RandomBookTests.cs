/*
 * Plays random visits to three places and compares the book with a simple model: the set of found
 * names and the number of presents earned. PlayOnce makes the moves of a visit, sometimes closes
 * the screens, then restarts the game in the same place to see what was saved. AssertBookIsCorrect
 * runs on arrival and before the restart. The random moves come from one generator made from the
 * seed, and the seed is in the messages, so a failing game can be played again.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;
using Game.App.Touch;
using Game.Kitchen.Collections;
using Game.Kitchen.FullScreen;
using Game.Kitchen.Rewards;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Kitchen;

/// <summary>
/// Finds items while books, telescopes and presents are opened and closed, and
/// leaves at any moment. The book must stay correct, and no present may be lost.
/// </summary>
public sealed class RandomBookTests
{
    private const int Visits = 6;
    private const int MovesAVisit = 25;

    private static readonly string[] Places = ["Serialized_GrandmaDownstairs", "Serialized_Home", "Serialized_Cafe"];

    /// <summary>
    /// Looked up at each use, so that no reference is kept across a restart.
    /// </summary>
    private static UnlockedCollectionsItemList Store => Assets.Get<UnlockedCollectionsItemList>("Collections");

    [Fact]
    public void Random_play_keeps_the_book_correct_and_loses_no_presents() => RandomGames.Play(few: 2, many: 60, PlayOnce);

    private static void PlayOnce(int seed)
    {
        var random = new Random(seed);
        // Grows over the whole game, unlike presents, which is set back to zero on each visit.
        var found = new HashSet<string>();
        var presents = 0;
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = Places[0], ContentFolders = [Playroom.GameContent] });
        for (var visit = 1; visit <= Visits; visit++)
        {
            var place = Places[random.Next(Places.Length)];
            game.Play($"scene {place}");
            var where = $"game {seed}, visit {visit}, in {place}";
            AssertBookIsCorrect(found, where);
            // The overlay belongs to the scene just started, so the handler has to be added on
            // each visit. It comes after the check, which must pass with the names found earlier.
            CollectionsListOverlay.Instance!.onItemUnlockedEvent += (name, _, _) => found.Add(name);
            CollectionList.OnCollectionCompleted += _ => presents++;
            // Presents of earlier visits to this place are already counted here, so only new ones
            // are added to them.
            var before = CountPresents();
            presents = 0;
            // A move can lead out of the place; the visit then ends early.
            for (var move = 0; move < MovesAVisit && !Scenes.IsChanging && Scenes.Active.Name == place; move++)
            {
                MakeRandomMove(game, random);
                game.Run(random.NextDouble() * 0.5);
            }
            // About half of the visits skip this and are left with screens open and presents still
            // waiting.
            if (random.Next(2) == 0 && !Scenes.IsChanging)
            {
                // CloseScreens returns true only if nothing was open, so a round that closes
                // something is followed by another. One open screen takes two rounds: the first
                // closes it, the second finds none.
                do game.Run(2); // presents and new clothes are shown one after the other
                while (!CloseScreens() || CollectionRewardPopup.IsWaitingToDisplay);
                Assert.True(InputHandler.Instance!.EnableInputs, $"The world doesn't respond to touches: {where}");
                Assert.True(
                    CollectionItemNameDisplay.lastEnqueuedNameDisplay is null || Scenes.All<CollectionItemNameDisplay>().Count > 0,
                    $"The queue waits for a banner that isn't there: {where}");
            }
            AssertBookIsCorrect(found, where);
            game.Restart();
            game.Play($"scene {place}");
            // A completed page is worth one present, even if it hadn't been shown before the
            // restart: with 1 before and 2 pages completed, 3 must stand here.
            Assert.True(before + presents == CountPresents(), $"{before} + {presents} presents have become {CountPresents()}: {where}");
        }
        Assert.Empty(game.Problems);
    }

    private static void AssertBookIsCorrect(HashSet<string> found, string where)
    {
        // An item listed twice under one ID counts its stars once.
        var items = Store.collectionDataList.DistinctBy(static item => item.GetID()).ToList();
        var stars = items.Where(item => found.Contains(item.itemName)).Sum(static item => item.numStars);
        Assert.True(
            items.Where(static item => Store.IsUnlocked(item.GetID())).Select(static item => item.itemName).ToHashSet().SetEquals(found),
            $"The saved file doesn't match: {where}");
        Assert.True(Store.TotalStars == stars, $"{stars} stars, and the store has {Store.TotalStars}: {where}");
        // The cells are searched with inactiveToo because the book is usually closed. Their
        // CollectionName is compared with item names.
        var shown = Scenes.All<CollectionListItem>(inactiveToo: true).Where(static cell => cell.isUnlocked)
            .Select(static cell => cell.CollectionName).ToHashSet();
        Assert.True(shown.SetEquals(found), $"The book says {string.Join(", ", shown)}, found are {string.Join(", ", found)}: {where}");
    }

    private static void MakeRandomMove(HeadlessGame game, Random random)
    {
        // Of ten values, three find an item, one each presses Esc, opens a full screen or swipes,
        // and the remaining four tap a control.
        switch (random.Next(10))
        {
            case 0 or 1 or 2:
                var all = Store.collectionDataList;
                // The item may have been found already, which must not add stars again.
                CollectionsListOverlay.Unlock(all[random.Next(all.Count)], Camera.Main!.Object.Position.Flat(), isQuiet: false);
                break;
            case 3:
                // Without an open screen, Esc leaves the place.
                if (Scenes.All<IDialog>().Exists(static screen => screen.IsOpen)) game.Play("key Escape");
                break;
            case 4:
                // Needs at least one trigger in each of the Places, or the index fails.
                Scenes.All<FullScreenTrigger>()[0].Show();
                break;
            case 5:
                Swipe(game, random);
                break;
            default:
                // Presses anything that doesn't lead away from this screen.
                var controls = TouchTargets.FindControls().FindAll(static control => control.Name is not ("Home" or "Zoom"));
                if (controls.Count == 0) break;
                var control = controls[random.Next(controls.Count)].Object;
                TouchTargets.Tap(game, Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(control)));
                break;
        }
    }

    private static void Swipe(HeadlessGame game, Random random)
    {
        game.Press(TouchTargets.RandomPixel(random));
        game.RunFrame();
        game.MoveTo(TouchTargets.RandomPixel(random));
        game.Run(0.1);
        game.Release();
    }

    private static bool CloseScreens()
    {
        // FindAll makes a separate list, so closing a screen can't disturb the loop.
        var open = Scenes.All<IDialog>().FindAll(static screen => screen.IsOpen);
        foreach (var screen in open) screen.Close();
        return open.Count == 0;
    }

    /// <summary>
    /// A page's present must have one of these names, or the sum in PlayOnce won't match.
    /// </summary>
    private static int CountPresents() =>
        Scenes.All<Base>().Count(static item =>
            item.GetName() is "Trophy" or "Medal" or "Unicorn" or "Robot" or "MusicBox" or "TreasureChest");
}
