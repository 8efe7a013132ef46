/*
 * Plays the sample walk from start to end in a headless game that knows nothing but the engine,
 * and saves its pictures under the build folder. A step that fails throws and so fails the test;
 * reported problems are checked afterwards.
 */
using System.Runtime.CompilerServices;
using Engine.Platform;

namespace Engine.Tests.Platform;

public sealed class SampleTests
{
    [Fact]
    public void The_sample_room_can_be_played_with_the_engine_alone()
    {
        var content = BuiltInContent.Folder ?? GetRepositoryPath("content");
        var pictures = Directory.CreateDirectory(GetRepositoryPath("build/tests/pictures/engine")).FullName;
        using var game = new HeadlessGame(
            new PlainGame("Sample"), new GameOptions { ContentFolders = [content], PictureFolder = pictures });
        game.Play(File.ReadAllText(GetRepositoryPath("tests/walks/sample.walk")));
        // Until the content has been built, its sounds are missing. The engine alone doesn't know the game's asset types.
        if (BuiltInContent.Folder is not null)
            Assert.DoesNotContain(game.Problems, static problem => !problem.Contains("There is no class", StringComparison.Ordinal));
    }

    /// <summary>
    /// The compiler fills in the path of this source file, and three folders above its own lies the
    /// repository's root. The result therefore doesn't depend on the working directory.
    /// </summary>
    private static string GetRepositoryPath(string path, [CallerFilePath] string file = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../../..", path));
}
