// There is one data folder, one clock and one world in a process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
