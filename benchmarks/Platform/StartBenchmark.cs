/*
 * Starts the real game with a script that keeps taking screenshots, and waits until one shows more
 * than an empty window. The screenshot file is the only signal between the two processes, so End
 * has to remove it before the next iteration.
 */
using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;

namespace Benchmarks.Platform;

/// <summary>Measures the time from the command until the game's first picture is visible in its window. Needs a display.</summary>
[SimpleJob(RunStrategy.Monitoring, warmupCount: 1, iterationCount: 10)]
public class StartBenchmark
{
    private const int MinBytes = 20_000; // a screenshot of an empty window is smaller

    private string folder = "";
    private Process? game;

    private string Picture => Path.Combine(folder, "first.png");

    [GlobalSetup]
    public void SetUp()
    {
        folder = Directory.CreateTempSubdirectory("start").FullName;
        // Overwrites the same file up to 100 times, as the first screenshots may still show an
        // empty window.
        File.WriteAllLines(Path.Combine(folder, "first.walk"), Enumerable.Repeat("wait 0.03, picture first.png", 100));
    }

    [GlobalCleanup]
    public void CleanUp() => Directory.Delete(folder, true);

    [Benchmark]
    public void FirstPicture()
    {
        game = Process.Start(
            Repository.Find("play"),
            ["--walk", Path.Combine(folder, "first.walk"), "--data", Path.Combine(folder, "data"), "--pictures", folder]);
        while (!File.Exists(Picture) || new FileInfo(Picture).Length < MinBytes)
        {
            // Without this check, a game that fails to start would leave the loop waiting forever.
            if (game.HasExited) throw new InvalidOperationException("The game exited before its first picture was visible");
            Thread.Sleep(1);
        }
    }

    [IterationCleanup]
    public void End()
    {
        game?.Kill();
        // A game that is still running could write the picture again after it was deleted.
        game?.WaitForExit();
        File.Delete(Picture);
    }
}
