using System.Collections;
using Xunit.Sdk;
using Xunit.v3;

namespace Game.Tests;

/// <summary>
/// Lets several processes run these tests together: each takes the next test that none of the others has taken yet.
/// TEST_CLAIMS names the folder that they share; without it, a single process runs all tests.
/// </summary>
public sealed class SharedRun : ITestCaseOrderer
{
    private static readonly string? ClaimsFolder = Environment.GetEnvironmentVariable("TEST_CLAIMS");

    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> tests) where T : notnull, ITestCase =>
        ClaimsFolder is null ? tests : new Share<T>(tests);

    /// <summary>Returns whether this process may run the test: the first to create the file does.</summary>
    private static bool TryClaim(ITestCase test)
    {
        try
        {
            using var claim = new FileStream(Path.Combine(ClaimsFolder!, test.UniqueID), FileMode.CreateNew);
            return true;
        }
        catch (IOException) when (File.Exists(Path.Combine(ClaimsFolder!, test.UniqueID))) { return false; }
    }

    /// <summary>Claims each test only when it is about to run.</summary>
    private sealed class Share<T>(IReadOnlyCollection<T> tests) : IReadOnlyCollection<T> where T : notnull, ITestCase
    {
        public int Count => tests.Count;

        public IEnumerator<T> GetEnumerator() => tests.Where(static test => TryClaim(test)).GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
