using System.Diagnostics;
using Engine.Storage;
using Engine.Tests.Storage;
using Game.WorldModel;
using Game.WorldModel.Formats;

namespace Game.Tests.WorldModel;

public sealed class KillTests
{
    [Fact]
    public void A_game_killed_at_any_moment_of_a_save_comes_back_as_before_or_after_it()
    {
        using var data = new TemporaryData();
        var random = new Random();
        var kills = Environment.GetEnvironmentVariable("LONG_CHECK") == "1" ? 200 : 10;
        for (var kill = 0; kill < kills; kill++)
        {
            var lastSave = SaveUntilKilled(data.Folder, TimeSpan.FromMilliseconds(40 * random.NextDouble()));
            data.Restart();

            var files = new FileStorage();
            files.GetPrimaryDataFile("Home").ReadRecord<GameData>(room =>
            {
                Assert.InRange(int.Parse(room!.version!), lastSave, lastSave + 1);
                Assert.All(room.objects!, thing => Assert.Equal(room.version, thing.name));
            });
            files.GetCharacterDataFile().ReadRecord<CharacterData>(characters => Assert.InRange(int.Parse(characters!.characterToSceneMap!["Ann"]), lastSave, lastSave + 1));
            Assert.InRange(Settings.GetInt("number"), lastSave, lastSave + 1);
        }
        Assert.Empty(data.Warnings);
    }

    /// <summary>Lets another process save, kills it, and answers which save it finished last.</summary>
    private static int SaveUntilKilled(string folder, TimeSpan afterFirstSave)
    {
        using var saver = Process.Start(new ProcessStartInfo("dotnet", [typeof(KillTests).Assembly.Location, folder]) { RedirectStandardOutput = true })!;
        var saved = saver.StandardOutput.ReadLine();
        Thread.Sleep(afterFirstSave);
        saver.Kill();
        while (saver.StandardOutput.ReadLine() is { Length: > 0 } next) saved = next;
        saver.WaitForExit();
        return int.Parse(saved!);
    }
}
