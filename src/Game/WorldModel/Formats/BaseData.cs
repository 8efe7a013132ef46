namespace Game.WorldModel.Formats;

/// <summary>The save record of an object: what it is, where it stands, and what it holds.</summary>
public sealed class BaseData : ISaveRecord<BaseData>
{
    /// <summary>The name of the object's template, or the name that a player gave it.</summary>
    public string? name;

    /// <summary>Position in the world, or within the container that holds the object.</summary>
    public float x;
    public float y;

    public GeneratorData? generatorData;
    public SnapPointData? snapPointData;
    public RefData? refData;
    public DoorData? doorData;
    public ContainerData? containerData;
    public DIYObjectData? diyObjectData;
    public RandomItemContainerData? randomItemContainerData;
    public string? section;

    /// <summary>The records of everything in the object, behind its door and on its snap points.</summary>
    public IEnumerable<BaseData> Held =>
    [
        .. containerData?.objects ?? [], .. randomItemContainerData?.objects ?? [],
        .. doorData?.containerData?.objects ?? [], .. doorData?.randomItemContainerData?.objects ?? [],
        .. snapPointData?.Held ?? [],
    ];

    public static IEnumerable<BaseData> Flatten(IEnumerable<BaseData> records) =>
        records.SelectMany(static record => Flatten(record.Held).Prepend(record));

    static int ISaveRecord<BaseData>.FieldCount => 11;

    static void ISaveRecord<BaseData>.Visit(BaseData record, ref SaveFields fields)
    {
        fields.Next(ref record.name);
        fields.Next(ref record.x);
        fields.Next(ref record.y);
        fields.Next(ref record.generatorData);
        fields.Next(ref record.snapPointData);
        fields.Next(ref record.refData);
        fields.Next(ref record.doorData);
        fields.Next(ref record.containerData);
        fields.Next(ref record.diyObjectData);
        fields.Next(ref record.randomItemContainerData);
        fields.Next(ref record.section);
    }

    public override string ToString()
    {
        var text = $"{name}:{refData?.id} [x:{x}, y:{y}]";
        if (generatorData is not null) text += $" {generatorData}";
        if (snapPointData is not null) text += $" {snapPointData}";
        return text;
    }
}
