using Game.WorldModel.DiyObjects;

namespace Game.WorldModel.Formats;

/// <summary>The part of a save record that only player-made objects have: their kind, full name, angle, size and depth.</summary>
public sealed class DIYObjectData : ISaveRecord<DIYObjectData>
{
    /// <summary>A <see cref="DiyObjectType"/>, kept as a number since newer versions of the game may have more of them.</summary>
    public uint type;

    public string? name;

    /// <summary>Angle in degrees. This field and those below are 0 for everything but furniture and decoration.</summary>
    public float rotation;

    public float xScale;
    public float yScale;

    /// <summary>Depth. That of other objects isn't saved, since it follows from their height.</summary>
    public float z;

    static int ISaveRecord<DIYObjectData>.FieldCount => 6;

    static void ISaveRecord<DIYObjectData>.Visit(DIYObjectData diyObject, ref SaveFields fields)
    {
        fields.Next(ref diyObject.type);
        fields.Next(ref diyObject.name);
        fields.Next(ref diyObject.rotation);
        fields.Next(ref diyObject.xScale);
        fields.Next(ref diyObject.yScale);
        fields.Next(ref diyObject.z);
    }

    public override string ToString() => $"[name: {name}]";
}
