using System.Diagnostics;
using Engine.Objects;
using Engine.Platform;

namespace Game.Tests.App;

public sealed class TerminationTests
{
    [Fact]
    public void The_game_saves_the_place_when_the_system_terminates_the_process()
    {
        if (OperatingSystem.IsWindows()) return; // Windows has no such signals
        var folder = Directory.CreateTempSubdirectory("ended").FullName;
        try
        {
            PlayUntilTerminated(folder, "scene Serialized_Home, drag Ball to -8 -4.5, wait 1");
            using var next = new HeadlessGame(
                new DollsHouse(), new GameOptions { DataFolder = folder, ContentFolders = [BuiltInContent.Folder!] });
            next.Play("scene Serialized_Home");
            Assert.Equal(-8, Scenes.Named("Ball")!.Position.X, 0.5f);
        }
        finally { Directory.Delete(folder, true); }
    }

    private static void PlayUntilTerminated(string folder, string steps)
    {
        var walk = Path.Combine(folder, "play.walk");
        var marker = Path.Combine(folder, "played.png");
        File.WriteAllText(walk, $"{steps}, picture played.png, wait 1000000");
        using var game = Process.Start(
            "dotnet", [typeof(DollsHouse).Assembly.Location, "--headless", "--walk", walk, "--data", folder, "--pictures", folder]);
        while (!File.Exists(marker) && !game.HasExited) Thread.Sleep(10);
        // A system that shuts down sends both signals. Not every system has a program "kill", but every shell has the command.
        using (var kill = Process.Start("bash", ["-c", $"kill -TERM {game.Id}; kill -HUP {game.Id}"])) kill.WaitForExit();
        game.WaitForExit();
        Assert.Equal(1, game.ExitCode); // the game quit in the middle of its walk, and wasn't killed
    }
}
