namespace Game.WorldModel.Formats;

/// <summary>Whether a door stands open, and what lies behind it.</summary>
public sealed class DoorData : ISaveRecord<DoorData>
{
    public bool isOpen;
    public ContainerData? containerData;
    public RandomItemContainerData? randomItemContainerData;

    /// <summary>Drawers and cupboards within one piece of furniture that stand open, by their names. The record is longer only where there are any.</summary>
    public HashSet<string>? openParts;

    static int ISaveRecord<DoorData>.FieldCount => 4;

    static int ISaveRecord<DoorData>.CountFields(DoorData door) => door.openParts is null ? 3 : 4;

    static void ISaveRecord<DoorData>.Visit(DoorData door, ref SaveFields fields)
    {
        fields.Next(ref door.isOpen);
        fields.Next(ref door.containerData);
        fields.Next(ref door.randomItemContainerData);
        if (fields.IsReading || door.openParts is not null) fields.Next(ref door.openParts);
    }
}
