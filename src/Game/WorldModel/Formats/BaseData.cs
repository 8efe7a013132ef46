namespace Game.WorldModel.Formats;

/// <summary>The save record of an object: what it is, where it stands, and what it holds. Its depth follows from its height.</summary>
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

    public static IEnumerable<BaseData> Flatten(IEnumerable<BaseData> things) =>
        things.SelectMany(static thing => Flatten(thing.Held).Prepend(thing));

    static int ISaveRecord<BaseData>.FieldCount => 11;

    static void ISaveRecord<BaseData>.Visit(BaseData thing, ref SaveFields fields)
    {
        fields.Next(ref thing.name);
        fields.Next(ref thing.x);
        fields.Next(ref thing.y);
        fields.Next(ref thing.generatorData);
        fields.Next(ref thing.snapPointData);
        fields.Next(ref thing.refData);
        fields.Next(ref thing.doorData);
        fields.Next(ref thing.containerData);
        fields.Next(ref thing.diyObjectData);
        fields.Next(ref thing.randomItemContainerData);
        fields.Next(ref thing.section);
    }

    public override string ToString()
    {
        var text = $"{name}:{refData?.id} [x:{x}, y:{y}]";
        if (generatorData is not null) text += $" {generatorData}";
        if (snapPointData is not null) text += $" {snapPointData}";
        return text;
    }
}
