using Game.Tests.App;
using Game.Tests.Gallery;
using Game.Tests.Places;
using Xunit.MicrosoftTestingPlatform;
using Xunit.Runner.InProc.SystemConsole;

namespace Game.Tests;

/// <summary>Runs the tests, or a game that a test starts in a process of its own in order to kill it.</summary>
internal static class Program
{
    private static async Task<int> Main(string[] args)
    {
        _ = new TestClock(); // for all games, so that no test depends on the date or on the speed of the computer
        switch (args)
        {
            case [nameof(SaveLoop), var data]:
                SaveLoop.Save(data);
                return 0;
            case [nameof(HouseDownloadProcess), var data, var house]:
                HouseDownloadProcess.Download(data, house);
                return 0;
            default:
                // Editors start the tests as a server.
                return args.Contains("--server")
                    ? await TestPlatformTestFramework.RunAsync(args, SelfRegisteredExtensions.AddSelfRegisteredExtensions)
                    : await ConsoleRunner.Run(args);
        }
    }
}
