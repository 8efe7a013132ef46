// There is one data folder, one clock and one world in a process. Several processes share the tests.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
[assembly: TestFramework("Game.Tests.SharedRun", "Game.Tests")]
