using MessagePack;

namespace Backend;

/// <summary>
/// Counts the things in a saved room without building them, since rooms come from other players.
/// Of the game's save format it knows only the fields that contain further things, or numbers for position and size.
/// </summary>
public static class RoomRecord
{
    /// <summary>The most things that a room may contain. Children's rooms have far fewer, and more would freeze the game.</summary>
    public const int MostThings = 3000;

    private const int DeepestNesting = 500;
    private const float LargestNumber = 100_000; // for positions and sizes: no place is larger, and no game loads a room that is

    private enum Form { Room, Things, Thing, Point, Points, Door, Container, Made, Walls, Vector, Vectors, Number, Numbers }

    /// <summary>
    /// Returns the number of things, including those in boxes and behind doors, or null if this is no room.
    /// Stops counting above <see cref="MostThings"/>.
    /// </summary>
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
            if (isMap) reader.Skip(); // the key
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
