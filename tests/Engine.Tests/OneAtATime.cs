using Xunit.Sdk;
using Xunit.v3;

// There is one data folder, one clock and one world in a process.
[assembly: Parallelization(Mode = ParallelMode.None)]
