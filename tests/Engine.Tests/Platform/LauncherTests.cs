using Engine.Platform;

namespace Engine.Tests.Platform;

public sealed class LauncherTests
{
    /// <summary>Scripts that run many walks only look at the exit code.</summary>
    [Theory]
    [InlineData("Room", "expect scene Room", 0)]
    [InlineData("Room", "expect scene Kitchen", 1)]
    [InlineData("Kitchen", "wait 0.1", 1)] // otherwise the walk would be played in another scene
    public void The_exit_code_says_how_a_walk_went(string scene, string steps, int expected)
    {
        var folder = Directory.CreateTempSubdirectory("walk").FullName;
        var walk = Path.Combine(folder, "a.walk");
        File.WriteAllText(walk, steps);
        var game = new TestGame(new TestScenes { ["Room"] = static _ => { } }, firstScene: "Room");

        var exitCode = Launcher.Run(
            game, ["--headless", "--walk", walk, "--scene", scene, "--data", Path.Combine(folder, "data"), "--content", folder]);

        Assert.Equal(expected, exitCode);
        Directory.Delete(folder, recursive: true);
    }
}
