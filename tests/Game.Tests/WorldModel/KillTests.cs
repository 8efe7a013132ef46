/*
 * Checks that saved games survive a process that ends without warning. The first test lets a
 * second process save into a temporary folder, kills it through SaveUntilKilled and reads the
 * files back, over and over in the same folder; the second plays in a room, leaves without
 * quitting and opens the same data again.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Engine.Tests.Storage;
using Game.Tests.Behaviours;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;

namespace Game.Tests.WorldModel;

public sealed class KillTests
{
    [Fact]
    public void A_game_killed_at_any_moment_of_a_save_comes_back_as_before_or_after_it()
    {
        using var data = new TemporaryData();
        // Without a seed, so the kills hit other moments of a save in each run of the tests.
        var random = new Random();
        var kills = Environment.GetEnvironmentVariable("LONG_CHECK") == "1" ? 200 : 4;
        for (var kill = 0; kill < kills; kill++)
        {
            // Each game begins with what the last kill left behind.
            var lastSave = SaveUntilKilled(data.Folder, TimeSpan.FromMilliseconds(40 * random.NextDouble()));
            data.Restart();

            var files = new FileStorage();
            files.GetPrimaryDataFile("Playroom").ReadRecord<GameData>(room =>
            {
                var trays = room!.objects!.FindAll(static thing => thing.name == "Tray");
                Assert.Equal(EndlessSaver.Trays, trays.Count);
                // The process reports a number after the save is done, so it can be killed between
                // the two. If the last report was 7, the files may hold 7 or 8, but all trays must
                // agree on one of them.
                Assert.InRange(trays[0].x, lastSave, lastSave + 1);
                Assert.All(trays, tray => Assert.Equal(trays[0].x, tray.x));
                // Room and people are one: what a hand puts down must not be in both, or in neither.
                files.GetCharacterDataFile().ReadRecord<CharacterData>(people => Assert.Equal($"{trays[0].x}", people!.characterToSceneMap!["Ann"]));
            });
            Assert.InRange(Settings.GetInt("number"), lastSave, lastSave + 1);
        }
        // A damaged file would leave a warning, so a kill may not even leave one that has to be
        // set aside.
        Assert.Empty(data.Warnings);
    }

    /// <summary>When the battery is empty, nobody says goodbye.</summary>
    [Fact]
    public void What_was_done_a_minute_ago_outlives_a_kill()
    {
        using var data = new TemporaryData();
        var options = new GameOptions { Scene = "Serialized_Playroom", ContentFolders = [Playroom.Folder("../Behaviours/playroom")], DataFolder = data.Folder };
        string id;
        using (var room = new Playroom(options))
        {
            room.WaitForRoom();
            var apple = room.Put("Apple", 2, -3.5f);
            room.Drag(apple, new Vector2(-3, -3.5f));
            id = apple.Get<Serialized>()!.GetID();
            // The room then closes without a call to Quit, so the new place of the apple must have
            // been saved during this minute.
            room.Run(60);
        }

        using var sameRoom = new Playroom(options);
        sameRoom.WaitForRoom();
        // The apple is found by its saved identity and not by name, and Single also fails if it
        // came back twice.
        Assert.Equal(-3, Scenes.All<Serialized>().Single(thing => thing.GetID() == id).Object.Position.X, 2);
    }

    /// <summary>Lets another process save, kills it, and answers which save it finished last.</summary>
    private static int SaveUntilKilled(string folder, TimeSpan afterFirstSave)
    {
        using var saver = Process.Start(new ProcessStartInfo("dotnet", [typeof(KillTests).Assembly.Location, folder]) { RedirectStandardOutput = true })!;
        // Waits for the first report, so at least one save is complete before the kill. If the
        // process ends without any, this is null and the parsing below throws.
        var saved = saver.StandardOutput.ReadLine();
        Thread.Sleep(afterFirstSave);
        // Reports written before the kill may still be in the pipe. They are read to the end, as
        // an older number would make the allowed range too low.
        saver.Kill();
        while (saver.StandardOutput.ReadLine() is { Length: > 0 } next) saved = next;
        saver.WaitForExit();
        return int.Parse(saved!);
    }
}
