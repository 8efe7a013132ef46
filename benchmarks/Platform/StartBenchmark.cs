using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;

namespace Benchmarks.Platform;

/// <summary>From the command to the first picture of the game in its window, saved as a file, and out again. It wants a display.</summary>
[SimpleJob(RunStrategy.Monitoring, warmupCount: 1, iterationCount: 10)]
public class StartBenchmark
{
    private const int LeastBytes = 20_000; // an empty window takes fewer

    private string folder = "";

    [GlobalSetup]
    public void SetUp()
    {
        folder = Directory.CreateTempSubdirectory("start").FullName;
        File.WriteAllText(Path.Combine(folder, "first.walk"), "wait 0.2, picture first.png");
    }

    [GlobalCleanup]
    public void CleanUp() => Directory.Delete(folder, true);

    [Benchmark]
    public void FirstPicture()
    {
        var picture = Path.Combine(folder, "first.png");
        File.Delete(picture);
        using var game = Process.Start(Repository.Find("play"), ["--walk", Path.Combine(folder, "first.walk"), "--data", Path.Combine(folder, "data"), "--pictures", folder]);
        game.WaitForExit();
        if (game.ExitCode != 0 || new FileInfo(picture).Length < LeastBytes) throw new InvalidOperationException("There is no picture");
    }
}
