using Engine.Storage;
using Game.App.Services;

namespace Game.Tests.App;

/// <summary>What the makers' services would have been told in this run.</summary>
internal static class Reports
{
    private const int TimeColumn = 10;

    public static IReadOnlyList<string> Lines => File.Exists(DataFolder.Resolve(ReportFile.FileName)) ? [.. File.ReadLines(DataFolder.Resolve(ReportFile.FileName)).Select(static line => line[TimeColumn..])] : [];

    /// <summary>The events of the game, without who heard them.</summary>
    public static IReadOnlyList<string> Events => [.. Lines.Where(static line => line.StartsWith("Analytics: ")).Skip(1).Select(static line => line["Analytics: ".Length..])];
}
