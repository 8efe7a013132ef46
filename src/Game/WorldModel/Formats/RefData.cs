namespace Game.WorldModel.Formats;

/// <summary>The id by which other records refer to a saved object.</summary>
public sealed class RefData : ISaveRecord<RefData>
{
    public string? id;

    static int ISaveRecord<RefData>.FieldCount => 1;

    static void ISaveRecord<RefData>.Visit(RefData reference, ref SaveFields fields) => fields.Next(ref reference.id);
}
