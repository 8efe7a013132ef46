using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;

namespace Benchmarks.Drawing;

/// <summary>
/// Runs benchmarks without AVX. Code that leaves the upper halves of the AVX registers in use slows Skia down by a third,
/// and it is chance which loop the compiler does that to: mostly the one that only calls Skia.
/// </summary>
public sealed class LevelField : ManualConfig
{
    public LevelField() => AddJob(Job.Default.WithEnvironmentVariable("DOTNET_EnableAVX", "0"));
}
