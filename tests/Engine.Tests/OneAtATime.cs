using Xunit.Sdk;
using Xunit.v3;

// The data folder, the clock and the world are static, so tests can't run side by side.
[assembly: Parallelization(Mode = ParallelMode.None)]
