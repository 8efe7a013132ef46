namespace Game.WorldModel.Formats;

/// <summary>What lies in a container that fills up again by itself, and how far it has come.</summary>
public sealed class RandomItemContainerData : ContainerData, ISaveRecord<RandomItemContainerData>
{
    public int numItemsGenerated;
    public string? savedTime;
    public int secondsElapsed;

    /// <summary>Furniture that didn't fill up by itself when it was saved keeps what it holds.</summary>
    public static RandomItemContainerData? From(ContainerData? plain) =>
        plain?.objects is { } objects ? new RandomItemContainerData { objects = objects, numItemsGenerated = objects.Count } : null;

    static int ISaveRecord<RandomItemContainerData>.FieldCount => 4;

    static void ISaveRecord<RandomItemContainerData>.Visit(RandomItemContainerData container, ref SaveFields fields)
    {
        fields.Next(ref container.objects);
        fields.Next(ref container.numItemsGenerated);
        fields.Next(ref container.savedTime);
        fields.Next(ref container.secondsElapsed);
    }
}
