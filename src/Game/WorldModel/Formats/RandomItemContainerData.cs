namespace Game.WorldModel.Formats;

/// <summary>The save record of a container that refills itself: its contents, and how many of them it has produced.</summary>
public sealed class RandomItemContainerData : ContainerData, ISaveRecord<RandomItemContainerData>
{
    public int numItemsGenerated;

    /// <summary>Local time at which the record was written. This field and the next one aren't used: the countdown starts anew.</summary>
    public string? savedTime;

    /// <summary>Seconds since the countdown to the next refill began.</summary>
    public int secondsElapsed;

    /// <summary>Converts the record of a plain container, for furniture that didn't refill itself yet when it was saved.</summary>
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
