using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;

namespace Benchmarks.Drawing;

/// <summary>
/// Runs benchmarks without AVX. A loop that leaves the upper halves of the AVX registers in use slows Skia down by a third. Which of the
/// compared loops the compiler does that to is chance, so the comparison would be unfair.
/// </summary>
public sealed class WithoutAvx : ManualConfig
{
    public WithoutAvx() => AddJob(Job.Default.WithEnvironmentVariable("DOTNET_EnableAVX", "0"));
}
