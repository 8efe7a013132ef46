namespace Game.WorldModel.Formats;

/// <summary>What the player has collected, and the rewards that came of it.</summary>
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
