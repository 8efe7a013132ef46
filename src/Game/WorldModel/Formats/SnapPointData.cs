namespace Game.WorldModel.Formats;

/// <summary>The save record of a snap point: the items on it, and the snap points below it by name.</summary>
public sealed class SnapPointData : ISaveRecord<SnapPointData>
{
    /// <summary>The snap point's name for log messages. It isn't saved.</summary>
    public string? name;

    public List<BaseData>? snappablesData;
    public Dictionary<string, SnapPointData>? snapPointMap;
    public bool hasSnappedOnce;

    /// <summary>The records of all items on this point and on those below it.</summary>
    public IEnumerable<BaseData> Held =>
        [.. snappablesData ?? [], .. (snapPointMap?.Values.AsEnumerable() ?? []).SelectMany(static point => point.Held)];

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
