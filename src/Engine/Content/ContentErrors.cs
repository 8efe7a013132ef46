namespace Engine.Content;

/// <summary>Collects errors in content and logs each of them once. Any thread may report.</summary>
internal sealed class ContentErrors
{
    private readonly HashSet<(Origin Origin, string Problem)> reported = [];

    /// <summary>All errors so far, sorted by file and line.</summary>
    public IReadOnlyList<(Origin Origin, string Problem)> All
    {
        get
        {
            lock (reported)
                return [.. reported.OrderBy(fault => fault.Origin.File, StringComparer.Ordinal).ThenBy(fault => fault.Origin.Line)];
        }
    }

    public void Report(Origin origin, string problem)
    {
        lock (reported)
            if (!reported.Add((origin, problem))) return;
        Log.Error($"{origin}: {problem}");
    }

    public void Report(ContentException fault) => Report(fault.Origin, fault.Problem);
}
