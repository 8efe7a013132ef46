// The data folder, the clock and the world are static, so tests can't run side by side in a process. Several processes share the tests.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
[assembly: TestFramework("Game.Tests.SharedRun", "Game.Tests")]
