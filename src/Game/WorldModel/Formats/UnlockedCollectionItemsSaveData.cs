namespace Game.WorldModel.Formats;

/// <summary>The save record of what the player has collected, and of the rewards received for it.</summary>
public sealed class UnlockedCollectionItemsSaveData : ISaveRecord<UnlockedCollectionItemsSaveData>
{
    public HashSet<string>? unlockedCollectionItems;
    public HashSet<string>? rewardsReceived;

    static int ISaveRecord<UnlockedCollectionItemsSaveData>.FieldCount => 2;

    static void ISaveRecord<UnlockedCollectionItemsSaveData>.Visit(UnlockedCollectionItemsSaveData collected, ref SaveFields fields)
    {
        fields.Next(ref collected.unlockedCollectionItems);
        fields.Next(ref collected.rewardsReceived);
    }
}
