using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;

namespace Benchmarks.Drawing;

/// <summary>
/// Runs benchmarks without AVX. Code that leaves the upper halves of the AVX registers in use slows Skia down by a third,
/// and it is chance which loop the compiler does that to: mostly the one that only calls Skia.
/// </summary>
public sealed class WithoutAvx : ManualConfig
{
    public WithoutAvx() => AddJob(Job.Default.WithEnvironmentVariable("DOTNET_EnableAVX", "0"));
}
