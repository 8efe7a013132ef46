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
        switch (args)
        {
            case [nameof(EndlessSaver), var data]:
                EndlessSaver.Save(data);
                return 0;
            case [nameof(HouseFetcher), var data, var house]:
                HouseFetcher.Fetch(data, house);
                return 0;
            default:
                // Editors start the tests as a server.
                return args.Contains("--server") ? await TestPlatformTestFramework.RunAsync(args, SelfRegisteredExtensions.AddSelfRegisteredExtensions) : await ConsoleRunner.Run(args);
        }
    }
}
