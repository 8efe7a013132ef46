/*
 * Checks that saved places, characters and settings stay complete and agree with each other when
 * the game ends abruptly. One test kills a real process that saves in a loop; the others end a
 * Playroom without Quit and open a second one with the same options. As both share a data folder,
 * the second room shows just what the first had saved. Random play then extends this to busy
 * places, where item IDs are compared before and after.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Engine.Storage;
using Engine.Tests.Storage;
using Game.Characters;
using Game.Kitchen.Collections;
using Game.Places;
using Game.Places.Saving;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Tests.Places;

public sealed class KillTests
{
    [Fact]
    public void Killing_the_game_during_a_save_leaves_the_complete_old_or_new_state()
    {
        using var data = new TemporaryData();
        var kills = RandomGames.IsLong ? 200 : 4;
        // With 4 kills, the delays after the first save are 0, 10, 20 and 30 ms; with 200, they
        // grow in steps of 0.2 ms. So the kills hit different moments of a save.
        for (var kill = 0; kill < kills; kill++)
        {
            // Each game starts with what the last kill has left.
            var lastSave = SaveUntilKilled(data.Folder, TimeSpan.FromMilliseconds(40.0 * kill / kills));
            data.Restart();

            var files = new FileStorage();
            files.GetPrimaryDataFile("Playroom").ReadRecord<GameData>(room =>
            {
                var trays = room!.objects!.FindAll(static item => item.name == "Tray");
                Assert.Equal(SaveLoop.Trays, trays.Count);
                // The saver may have finished one more save than it could report. If 7 was the
                // last number read, both 7 and 8 are complete states.
                Assert.InRange(trays[0].x, lastSave, lastSave + 1);
                // Trays with different positions would mean that the file mixes two saves.
                Assert.All(trays, tray => Assert.Equal(trays[0].x, tray.x));
                // Otherwise an item that a character puts down could be in both files, or in neither.
                files.GetCharacterDataFile()
                    .ReadRecord<CharacterData>(people => Assert.Equal($"{trays[0].x}", people!.characterToSceneMap!["Ann"]));
            });
            Assert.InRange(Settings.GetInt("number"), lastSave, lastSave + 1);
        }
        // A warning would mean that a kill had left a file that couldn't be read normally.
        Assert.Empty(data.Warnings);
    }

    /// <summary>A computer whose battery is empty ends the game without a last save.</summary>
    [Fact]
    public void Changes_are_saved_within_a_minute_and_survive_a_kill()
    {
        using var data = new TemporaryData();
        // Both rooms use these options, and the common data folder is what connects them.
        var options = new GameOptions
        {
            Scene = "Serialized_Playroom", ContentFolders = [Playroom.GetPath("../Behaviours/playroom")], DataFolder = data.Folder
        };
        string id;
        using (var room = new Playroom(options))
        {
            room.WaitForRoom();
            var apple = room.Put("Apple", 2, -3.5f);
            room.Drag(apple, new Vector2(-3, -3.5f));
            // The next room builds new objects, so the apple can only be recognised by its ID.
            id = apple.Get<Serialized>()!.GetID();
            // The block ends after this minute without Quit, so only a regular save can have kept
            // the apple's position.
            room.Run(60);
        }

        using var sameRoom = new Playroom(options);
        sameRoom.WaitForRoom();
        // The integer 2 asks for equality to two decimals; it isn't a tolerance of 2.
        Assert.Equal(-3, Scenes.All<Serialized>().Single(item => item.GetID() == id).Object.Position.X, 2);
    }

    /// <summary>A called character gets its items only after a few frames, in which its hands are empty.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_character_called_just_before_a_save_still_has_its_items_at_the_next_start(bool isKilled)
    {
        using var data = new TemporaryData();
        var options = new GameOptions { Scene = "Serialized_Shop", ContentFolders = [Playroom.GameContent], DataFolder = data.Folder };
        using (var room = new Playroom(options))
        {
            room.WaitForRoom();
            // Each call switches Mom between present and away: she comes, gets the trophy, goes
            // home with it, and is called again after the return to the shop.
            CallOrSendHome();
            Assert.True(room.Put("Trophy", 0, -3).Get<Snappable>()!
                .SetSnapPoint(Scenes.Named("Mom")!.FindBelow<HoldPoint>(), reParent: false));
            CallOrSendHome();
            room.Play("tap Home, expect scene Main, wait 0.5, scene Serialized_Shop, wait 1");
            // The finger stays down so that no regular save can happen before Mom is called again.
            room.Press(Vector2.Zero);
            room.Run(31); // the regular save waits for the end of the touch
            CallOrSendHome();
            if (isKilled)
            {
                // Releasing lets the overdue save run within a second, while Mom's hands may still
                // be empty. In the other case, Quit has to save in that state.
                room.Release();
                room.Run(1);
            }
            else room.Quit();
        }

        using var sameRoom = new Playroom(options);
        sameRoom.WaitForRoom();
        sameRoom.Play("expect Trophy on Mom");
    }

    /// <summary>Here, the bag of the called character is hidden before the cup in it has settled.</summary>
    [Fact]
    public void The_game_still_saves_regularly_if_a_called_character_never_gets_its_items()
    {
        using var data = new TemporaryData();
        var options = new GameOptions { Scene = "Serialized_Shop", ContentFolders = [Playroom.GameContent], DataFolder = data.Folder };
        using (var room = new Playroom(options))
        {
            room.WaitForRoom();
            var bag = room.Put("ShoppingBag", 0, -3);
            // The cup has to be in the bag before Mom takes the bag home, because the bag's
            // content is what must settle later.
            room.Drag(room.Put("Cup", 3, -3.5f), bag.Get<Box>()!.Center);
            room.Run(1);
            CallOrSendHome();
            Assert.True(bag.Get<Snappable>()!.SetSnapPoint(Scenes.Named("Mom")!.FindBelow<HoldPoint>(), reParent: false));
            CallOrSendHome();
            room.Play("tap Home, expect scene Main, wait 0.5, scene Serialized_Shop, wait 1");
            CallOrSendHome();
            room.RunUntil(static () => FindUnsettledBag() is not null);
            // An inactive bag never finishes, so the character's items stay pending for the rest
            // of this visit.
            FindUnsettledBag()!.Object.Active = false;
            // The trophy is placed after the bag got stuck, so it can only be there next time if
            // the place was saved in spite of that.
            room.Put("Trophy", 0, -3);
            room.Press(Vector2.Zero);
            room.Run(1);
            room.Release();
            room.Run(40);
            // Proves that the spawner was still waiting; otherwise an ordinary save would explain
            // the result.
            Assert.True(Scenes.First<CharacterSpawner>()!.IsSpawning);
        }

        using var sameRoom = new Playroom(options);
        sameRoom.WaitForRoom();
        sameRoom.Play("expect visible Trophy");

        // Must include inactive bags, as the bag may be hidden while its content is still missing.
        static Container? FindUnsettledBag() =>
            Scenes.All<Container>(inactiveToo: true).Find(static bag => bag is { Name: "ShoppingBag", HasSpawned: false });
    }

    /// <summary>The page in the book stays full, so the game would never give its reward again.</summary>
    [Fact]
    public void An_unclaimed_reward_is_given_after_the_game_was_killed()
    {
        using var data = new TemporaryData();
        var options = new GameOptions
        {
            Scene = "Serialized_Home", ContentFolders = [Playroom.GetPath("../Kitchen/pages"), Playroom.GameContent],
            DataFolder = data.Folder
        };
        int before;
        using (var room = new Playroom(options))
        {
            room.WaitForRoom();
            before = CountRewards();
            CollectionsListOverlay.Unlock(new CollectionItemData("", "Acorn", "Nuts", 1), null, isQuiet: false);
            room.Run(0.2);
            // The reward must still be outstanding when the room ends, or the next start would
            // have nothing to make up for.
            Assert.Equal(before, CountRewards());
        }

        using var sameRoom = new Playroom(options);
        sameRoom.WaitForRoom();
        Assert.Equal(before + 1, CountRewards());

        // Counts several possible rewards, so the test doesn't depend on which one is given.
        static int CountRewards() =>
            Scenes.All<Base>().Count(static item => item.GetName() is "Trophy" or "Medal" or "Unicorn" or "Robot");
    }

    /// <summary>Places where a lot happens at once; in a long check, all places.</summary>
    public static TheoryData<string> BusyPlaces =>
        RandomGames.IsLong ? PlacesTests.All : ["Serialized_Home", "Serialized_Shop", "Serialized_DIY_Birthday_Scene"];

    /// <summary>
    /// Everything must be there once after a kill, even if the place was saved during a lift ride or while a dish was made.
    /// </summary>
    [Theory]
    [MemberData(nameof(BusyPlaces))]
    public void A_save_during_any_activity_contains_every_item_exactly_once(string place)
    {
        RandomGames.Play(few: 1, many: 5, seed =>
        {
            using var data = new TemporaryData();
            var options = new GameOptions
            {
                Scene = place, ContentFolders = [Playroom.GameContent, .. BuiltInContent.Packs], DataFolder = data.Folder
            };
            // One generator serves all visits of a game, so the seed in the failure message
            // repeats the whole game.
            var random = new Random(seed);
            for (var visit = 1; visit <= 4; visit++)
            {
                var moves = new List<string>();
                var before = PlayUntilKilled(options, random, moves);
                using var room = new Playroom(options);
                room.WaitForRoom();
                room.Run(2);
                var after = RandomPlayTests.GetItemIds();
                // Compares sorted lists instead of sets, so that duplicates count: A, B before and
                // A, A, B after is a failure.
                Assert.True(before.Order().SequenceEqual(after.Order()) && RandomPlayTests.FindLastingFault(room) is null, $"""
                    Game {seed}, visit {visit}: {RandomPlayTests.FindFault()}
                    Before: {string.Join(", ", before.Except(after))}
                    After:  {string.Join(", ", after.Except(before))}
                    {string.Join("\n      ", moves)}
                    """);
            }
        });
    }

    private static void CallOrSendHome() =>
        Scenes.First<CharacterSpawner>()!.ShowOrHideCharacter("Mom", dragOnSpawning: false, shouldPlaySpawnAnimation: false);

    /// <summary>Returns what was there when the place was saved, without the food in characters' mouths.</summary>
    private static List<string> PlayUntilKilled(GameOptions options, Random random, List<string> moves)
    {
        using var room = new Playroom(options);
        room.WaitForRoom();
        for (var move = 0; move < 12; move++)
        {
            moves.Add(RandomPlayTests.Play(room, random));
            room.Run(random.NextDouble() * 0.5);
        }
        // No frame runs between this save and the collection of the IDs, so the list describes the
        // moment of the save.
        Scenes.First<GameLogic>()!.SaveDuringPlay();
        // These texts must have the same form as those of GetItemIds, name and ID with a space
        // between, or no bite would be filtered out.
        var bites = Scenes.All<Mouth>().SelectMany(static mouth => mouth.Object.AllBelow<Serialized>())
            .Select(static bite => $"{bite.Name} {bite.GetID()}").ToHashSet();
        return RandomPlayTests.GetItemIds().FindAll(item => !bites.Contains(item));
    }

    /// <summary>Lets another process save, kills it, and returns the number of the last save that it finished.</summary>
    private static int SaveUntilKilled(string folder, TimeSpan afterFirstSave)
    {
        // Runs this test assembly as a program, with the name of SaveLoop and the folder as its
        // arguments.
        using var saver = Process.Start(new ProcessStartInfo("dotnet", [typeof(KillTests).Assembly.Location, nameof(SaveLoop), folder])
        {
            RedirectStandardOutput = true
        })!;
        // Blocks until the first save is reported, so the delay isn't spent on starting the
        // process.
        var saved = saver.StandardOutput.ReadLine();
        Thread.Sleep(afterFirstSave);
        // Lines written before the kill can still be read from the pipe. The loop takes them up to
        // the end, so the newest reported number counts.
        saver.Kill();
        while (saver.StandardOutput.ReadLine() is { Length: > 0 } next) saved = next;
        saver.WaitForExit();
        return int.Parse(saved!);
    }
}
