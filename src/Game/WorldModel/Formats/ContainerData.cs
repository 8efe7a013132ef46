namespace Game.WorldModel.Formats;

/// <summary>The save record of a container's contents. Positions are relative to the container.</summary>
public class ContainerData : ISaveRecord<ContainerData>
{
    public HashSet<BaseData>? objects;

    public ContainerData() => objects = [];

    public ContainerData(IEnumerable<BaseData> objects) => this.objects = [.. objects];

    static int ISaveRecord<ContainerData>.FieldCount => 1;

    static void ISaveRecord<ContainerData>.Visit(ContainerData container, ref SaveFields fields) => fields.Next(ref container.objects);

    public void AddContainerData(BaseData record) => (objects ??= []).Add(record);
}
