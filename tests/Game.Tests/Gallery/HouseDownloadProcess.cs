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
    public const string End = "here";

    public static void Fetch(string folder, string house)
    {
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Main", DataFolder = folder, ContentFolders = [Playroom.GameContent] });
        game.Run(2);
        var isHere = false;
        DIYSceneDownloader.OnSceneDownloadedEvent += () => isHere = true;
        SaveDownloadedObjects.OnFinishedDownloadingDataEvent += static () => Console.WriteLine("one more");
        Console.WriteLine("now");
        Scenes.First<DIYSceneDownloader>()!.Initialize(house, "Castle");
        game.RunUntil(() => isHere);
        Console.WriteLine(End);
        game.Run(2);
    }
}
