using Xunit.Sdk;
using Xunit.v3;

// There is one data folder, one clock and one world in a process. Several processes share the tests.
[assembly: Parallelization(Mode = ParallelMode.None)]
[assembly: TestCaseOrderer(typeof(Game.Tests.SharedRun))]
