using MessagePack;

namespace Backend;

/// <summary>
/// Looks into a saved room without building anything of it. Rooms come from strangers: whoever takes one asks first how much is in it.
/// The game's records know what each field means; here only those matter in which further things lie, or which say where and how large something is.
/// </summary>
public static class RoomRecord
{
    /// <summary>No room that a child furnishes comes near it; a game would stand still over more.</summary>
    public const int MostThings = 3000;

    private const int DeepestNesting = 500;
    private const float LargestNumber = 100_000; // no place reaches further, and no game reads a room that does

    private enum Form { Room, Things, Thing, Point, Points, Door, Container, Made, Walls, Vector, Vectors, Number, Numbers }

    /// <summary>How many things are in a room, also in boxes and behind doors; nothing if this is no room. Whoever has too many isn't counted to the end.</summary>
    public static int? CountThings(byte[] room)
    {
        var reader = new MessagePackReader(room);
        var count = 0;
        try
        {
            if (reader.NextMessagePackType != MessagePackType.Array) return null;
            Read(ref reader, Form.Room, ref count, 0);
            return count > MostThings || reader.End ? count : null;
        }
        catch (Exception failure) when (failure is MessagePackSerializationException or EndOfStreamException or ArgumentOutOfRangeException) { return null; }
    }

    private static void Read(ref MessagePackReader reader, Form form, ref int count, int depth)
    {
        if (form == Form.Number)
        {
            if (!(MathF.Abs(reader.ReadSingle()) <= LargestNumber)) throw new MessagePackSerializationException("This lies in no place");
            return;
        }
        if (reader.TryReadNil()) return;
        if (depth > DeepestNesting) throw new MessagePackSerializationException("Too much lies within each other");
        if (form == Form.Thing) count++;
        var isMap = form is Form.Points or Form.Vectors or Form.Numbers;
        var fields = isMap ? reader.ReadMapHeader() : reader.ReadArrayHeader();
        for (var i = 0; i < fields && count <= MostThings; i++)
        {
            if (isMap) reader.Skip(); // its name
            if (WhatIsIn(form, i) is { } inner) Read(ref reader, inner, ref count, depth + 1);
            else reader.Skip();
        }
    }

    private static Form? WhatIsIn(Form form, int field) => (form, field) switch
    {
        (Form.Things, _) => Form.Thing,
        (Form.Points, _) or (Form.Thing, 4) => Form.Point,
        (Form.Thing, 6) => Form.Door,
        (Form.Thing, 7 or 9) or (Form.Door, 1 or 2) => Form.Container,
        (Form.Room or Form.Container or Form.Point, 0) => Form.Things,
        (Form.Point, 1) => Form.Points,
        (Form.Thing, 8) => Form.Made,
        (Form.Room, 2) => Form.Walls,
        (Form.Walls, 1 or 2 or 3) => Form.Vectors,
        (Form.Walls, 5) => Form.Numbers,
        (Form.Vectors, _) => Form.Vector,
        (Form.Thing, 1 or 2) or (Form.Made, >= 2 and <= 5) or (Form.Vector or Form.Numbers, _) => Form.Number,
        _ => null,
    };
}
