using System.Diagnostics;
using Engine.Platform;
using Engine.Storage;
using Game.Tests.Behaviours;
using Game.Tests.Diy;

namespace Game.Tests;

/// <summary>
/// Plays every walk in tests/walks through the whole game, with new data. A folder of the same name holds content for this walk alone.
/// The pictures that a walk takes are kept in its own folder in build/tests/pictures, since several processes play at once.
/// </summary>
public sealed class WalkTests
{
    public static TheoryData<string> Walks =>
    [
        .. Directory.GetFiles(GetRepositoryPath("tests/walks"), "*.walk")
            .Select(file => Path.GetFileName(file)).Order(StringComparer.Ordinal)
    ];

    [Theory]
    [MemberData(nameof(Walks))]
    public void Every_walk_runs_to_its_end_without_errors(string walk)
    {
        var name = Path.GetFileNameWithoutExtension(walk);
        string[] content = [GetRepositoryPath($"tests/walks/{name}"), Playroom.GameContent];
        var pictures = Directory.CreateDirectory(GetRepositoryPath($"build/tests/pictures/{name}")).FullName;
        using var game = new HeadlessGame(
            new DollsHouse(), new GameOptions { ContentFolders = [.. content.Where(Directory.Exists)], PictureFolder = pictures });
        foreach (var device in (string[])["Camera", "Pictures"]) PhotoStudio.Show(device, "teddy.png", "toy-car.png");
        ShowOwnPictures(Path.Combine(content[0], "Devices/Camera"));
        game.Play(File.ReadAllText(GetRepositoryPath($"tests/walks/{walk}")));
        // Until the content has been built, its sounds are missing. Assert.Empty would shorten the list of problems.
        if (BuiltInContent.Folder is not null) Assert.True(game.Problems.Count == 0, string.Join("\n", game.Problems));
    }

    /// <summary>Each restart is a new process, which must find the same temporary data and never touch that of players.</summary>
    [Fact]
    public void A_walk_without_a_data_folder_keeps_the_same_temporary_one_after_restarts()
    {
        var folder = Directory.CreateTempSubdirectory("walk").FullName;
        var walk = Path.Combine(folder, "ball.walk");
        var players = Path.Combine(folder, "players");
        File.WriteAllText(
            walk, "scene Serialized_Home, drag Ball to -7 -4.8, wait 1.5, restart, scene Serialized_Home, expect Ball at -7 -4.8");
        string[] arguments = [typeof(DollsHouse).Assembly.Location, "--headless", "--walk", walk];
        using var game = Process.Start(new ProcessStartInfo("dotnet", arguments) { Environment = { ["XDG_DATA_HOME"] = players } })!;
        game.WaitForExit();
        Assert.Equal((0, false), (game.ExitCode, Directory.Exists(players)));
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Adds the pictures that the webcam shows only in this walk to those that it shows in all.</summary>
    private static void ShowOwnPictures(string folder)
    {
        if (!Directory.Exists(folder)) return;
        foreach (var picture in Directory.GetFiles(folder))
            File.Copy(picture, DataFolder.Resolve($"Devices/Camera/{Path.GetFileName(picture)}"));
    }

    private static string GetRepositoryPath(string path) => Playroom.GetPath($"../../{path}");
}
