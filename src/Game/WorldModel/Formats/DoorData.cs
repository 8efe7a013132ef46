namespace Game.WorldModel.Formats;

/// <summary>The save record of a door: whether it is open, and what lies behind it.</summary>
public sealed class DoorData : ISaveRecord<DoorData>
{
    public bool isOpen;
    public ContainerData? containerData;
    public RandomItemContainerData? randomItemContainerData;

    static int ISaveRecord<DoorData>.FieldCount => 3;

    static void ISaveRecord<DoorData>.Visit(DoorData door, ref SaveFields fields)
    {
        fields.Next(ref door.isOpen);
        fields.Next(ref door.containerData);
        fields.Next(ref door.randomItemContainerData);
    }
}
