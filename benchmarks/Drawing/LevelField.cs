using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;

namespace Benchmarks.Drawing;

/// <summary>
/// Keeps .NET off the wide vector registers. Code that leaves them half used slows Skia down by a third, and it is a matter of luck
/// which loop the compiler does that to: mostly the bare one.
/// </summary>
public sealed class LevelField : ManualConfig
{
    public LevelField() => AddJob(Job.Default.WithEnvironmentVariable("DOTNET_EnableAVX", "0"));
}
