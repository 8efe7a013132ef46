using Engine.Storage;
using Game.App.Services;

namespace Game.Tests.App;

/// <summary>Reads what the game has reported to outside services in this run.</summary>
internal static class Reports
{
    private const int TimeColumn = 10;

    public static IReadOnlyList<string> Lines =>
        File.Exists(DataFolder.Resolve(ReportFile.FileName))
            ? [.. File.ReadLines(DataFolder.Resolve(ReportFile.FileName)).Select(static line => line[TimeColumn..])]
            : [];

    /// <summary>The analytics events, without the first line, which only says that collecting starts.</summary>
    public static IReadOnlyList<string> Events =>
    [
        .. Lines.Where(static line => line.StartsWith("Analytics: ")).Skip(1).Select(static line => line["Analytics: ".Length..])
    ];
}
