namespace Benchmarks;

/// <summary>Finds the project's files from wherever a benchmark runs.</summary>
internal static class Repository
{
    /// <exception cref="FileNotFoundException">It isn't there, or not built yet.</exception>
    public static string Find(string path)
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (Path.Combine(at.FullName, path) is var found && Path.Exists(found)) return found;
        throw new FileNotFoundException($"There is no {path} yet: run ./check");
    }
}
