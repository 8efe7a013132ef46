// The data folder, the clock and the world are static, so tests can't run side by side.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
