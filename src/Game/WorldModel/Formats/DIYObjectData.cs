using Game.WorldModel.Made;

namespace Game.WorldModel.Formats;

/// <summary>What makes a thing the player's own: its kind, its full name, and how it was turned and stretched.</summary>
public sealed class DIYObjectData : ISaveRecord<DIYObjectData>
{
    /// <summary>A <see cref="DiyObjectType"/>; kept as a number, since newer games may know more of them.</summary>
    public uint type;

    public string? name;

    /// <summary>In degrees. This and what follows is 0 for everything but fixed pieces.</summary>
    public float rotation;

    public float xScale;
    public float yScale;
    public float z;

    static int ISaveRecord<DIYObjectData>.FieldCount => 6;

    static void ISaveRecord<DIYObjectData>.Visit(DIYObjectData made, ref SaveFields fields)
    {
        fields.Next(ref made.type);
        fields.Next(ref made.name);
        fields.Next(ref made.rotation);
        fields.Next(ref made.xScale);
        fields.Next(ref made.yScale);
        fields.Next(ref made.z);
    }

    public override string ToString() => $"[name: {name}]";
}
