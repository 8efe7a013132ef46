using Engine.Objects;
using Engine.Platform;
using Game.Gallery;
using Game.Tests.Behaviours;

namespace Game.Tests.Gallery;

/// <summary>
/// Fetches a house in a process that a test can kill. Writes a line when it begins, one for each item received, and one at the end.
/// </summary>
internal static class HouseDownloadProcess
{
    public const string End = "finished";

    public static void Download(string folder, string house)
    {
        using var game = new HeadlessGame(
            new DollsHouse(), new GameOptions { Scene = "Main", DataFolder = folder, ContentFolders = [Playroom.GameContent] });
        game.Run(2);
        var isDownloaded = false;
        DIYSceneDownloader.OnSceneDownloadedEvent += () => isDownloaded = true;
        SaveDownloadedObjects.OnFinishedDownloadingDataEvent += static () => Console.WriteLine("received an item");
        Console.WriteLine("started");
        Scenes.First<DIYSceneDownloader>()!.Initialize(house, "Castle");
        game.RunUntil(() => isDownloaded);
        Console.WriteLine(End);
        game.Run(2);
    }
}
