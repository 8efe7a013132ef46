namespace Game.WorldModel.Formats;

/// <summary>What a snap point holds, and the snap points below it by name.</summary>
public sealed class SnapPointData : ISaveRecord<SnapPointData>
{
    /// <summary>The point's own name, for log lines; it isn't saved.</summary>
    public string? name;

    public List<BaseData>? snappablesData;
    public Dictionary<string, SnapPointData>? snapPointMap;
    public bool hasSnappedOnce;

    /// <summary>What this point and those below it hold.</summary>
    public IEnumerable<BaseData> Held => [.. snappablesData ?? [], .. (snapPointMap?.Values.AsEnumerable() ?? []).SelectMany(static point => point.Held)];

    static int ISaveRecord<SnapPointData>.FieldCount => 3;

    static void ISaveRecord<SnapPointData>.Visit(SnapPointData point, ref SaveFields fields)
    {
        fields.Next(ref point.snappablesData);
        fields.Next(ref point.snapPointMap);
        fields.Next(ref point.hasSnappedOnce);
    }

    public override string ToString() => snapPointMap is { Count: > 0 } points
        ? $"{name}contains:[{string.Join(", ", points.Select(point => $"'{point.Key}': '{point.Value.name}'"))}]"
        : "";
}
