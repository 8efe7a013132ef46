using System.Reflection;
using Xunit.Abstractions;
using Xunit.Sdk;

namespace Game.Tests;

/// <summary>
/// Lets several processes run these tests together: each takes the next test that none of the others has taken yet.
/// They meet in a folder that TEST_CLAIMS names; without it, one runs them all.
/// </summary>
public sealed class SharedRun(IMessageSink messages) : XunitTestFramework(messages)
{
    private static readonly string? Claims = Environment.GetEnvironmentVariable("TEST_CLAIMS");

    protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assemblyName) =>
        Claims is null ? base.CreateExecutor(assemblyName) : new Executor(assemblyName, SourceInformationProvider, DiagnosticMessageSink);

    /// <summary>Returns whether this process may run the test: the first to create the file does.</summary>
    private static bool Claim(ITestCase test)
    {
        try
        {
            using var claim = new FileStream(Path.Combine(Claims!, test.UniqueID), FileMode.CreateNew);
            return true;
        }
        catch (IOException) when (File.Exists(Path.Combine(Claims!, test.UniqueID))) { return false; }
    }

    private sealed class Executor(AssemblyName name, ISourceInformationProvider sources, IMessageSink messages) : XunitTestFrameworkExecutor(name, sources, messages)
    {
        protected override async void RunTestCases(IEnumerable<IXunitTestCase> tests, IMessageSink results, ITestFrameworkExecutionOptions options)
        {
            using var runner = new Runner(TestAssembly, tests, DiagnosticMessageSink, results, options);
            await runner.RunAsync();
        }
    }

    private sealed class Runner(ITestAssembly assembly, IEnumerable<IXunitTestCase> tests, IMessageSink messages, IMessageSink results, ITestFrameworkExecutionOptions options)
        : XunitTestAssemblyRunner(assembly, tests, messages, results, options)
    {
        protected override async Task<RunSummary> RunTestCollectionAsync(IMessageBus bus, ITestCollection collection, IEnumerable<IXunitTestCase> tests, CancellationTokenSource cancellation)
        {
            var summary = new RunSummary();
            foreach (var test in tests)
                if (Claim(test)) summary.Aggregate(await base.RunTestCollectionAsync(bus, collection, [test], cancellation));
            return summary;
        }
    }
}
