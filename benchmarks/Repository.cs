namespace Benchmarks;

/// <summary>Finds the repository's files, whichever folder a benchmark runs in.</summary>
internal static class Repository
{
    /// <exception cref="FileNotFoundException">The file doesn't exist, or hasn't been built yet.</exception>
    public static string Find(string path)
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (Path.Combine(at.FullName, path) is var found && Path.Exists(found)) return found;
        throw new FileNotFoundException($"There is no {path} yet: run ./check");
    }
}
