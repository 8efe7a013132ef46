using MessagePack;

namespace Backend;

/// <summary>
/// Counts the items in a saved room without building them, because rooms come from other players.
/// It knows only those fields of the game's save format that contain further items, or numbers for position and size.
/// </summary>
public static class SavedRoomCounter
{
    /// <summary>The maximum number of items in a room. Children's rooms have far fewer, and more would freeze the game.</summary>
    public const int MaxItems = 3000;

    private const int MaxDepth = 500;
    private const float MaxNumber = 100_000; // for positions and sizes; rooms with larger values are rejected

    private enum FieldKind
    {
        Room, Items, Item, SnapPoint, SnapPoints, Door, Container, PlayerMade, Walls, Vector, Vectors, Number, Numbers,
    }

    /// <summary>
    /// Returns the number of items, including those in boxes and behind doors, or null if this is no room.
    /// Stops counting above <see cref="MaxItems"/>.
    /// </summary>
    public static int? CountItems(byte[] room)
    {
        var reader = new MessagePackReader(room);
        var count = 0;
        try
        {
            if (reader.NextMessagePackType != MessagePackType.Array) return null;
            Read(ref reader, FieldKind.Room, ref count, 0);
            return count > MaxItems || reader.End ? count : null;
        }
        catch (Exception failure) when (failure is MessagePackSerializationException or EndOfStreamException or OverflowException)
        {
            return null;
        }
    }

    private static void Read(ref MessagePackReader reader, FieldKind kind, ref int count, int depth)
    {
        if (kind == FieldKind.Number)
        {
            if (MathF.Abs(reader.ReadSingle()) is not <= MaxNumber)
                throw new MessagePackSerializationException($"A position or size exceeds {MaxNumber}");
            return;
        }
        if (reader.TryReadNil()) return;
        if (depth > MaxDepth) throw new MessagePackSerializationException($"Items are nested deeper than {MaxDepth} levels");
        if (kind == FieldKind.Item) count++;
        var isMap = kind is FieldKind.SnapPoints or FieldKind.Vectors or FieldKind.Numbers;
        var fieldCount = isMap ? reader.ReadMapHeader() : reader.ReadArrayHeader();
        for (var i = 0; i < fieldCount && count <= MaxItems; i++)
        {
            if (isMap) reader.Skip(); // the key
            if (GetFieldKind(kind, i) is { } inner) Read(ref reader, inner, ref count, depth + 1);
            else reader.Skip();
        }
    }

    private static FieldKind? GetFieldKind(FieldKind kind, int field) => (kind, field) switch
    {
        (FieldKind.Items, _) => FieldKind.Item,
        (FieldKind.SnapPoints, _) or (FieldKind.Item, 4) => FieldKind.SnapPoint,
        (FieldKind.Item, 6) => FieldKind.Door,
        (FieldKind.Item, 7 or 9) or (FieldKind.Door, 1 or 2) => FieldKind.Container,
        (FieldKind.Room or FieldKind.Container or FieldKind.SnapPoint, 0) => FieldKind.Items,
        (FieldKind.SnapPoint, 1) => FieldKind.SnapPoints,
        (FieldKind.Item, 8) => FieldKind.PlayerMade,
        (FieldKind.Room, 2) => FieldKind.Walls,
        (FieldKind.Walls, 1 or 2 or 3) => FieldKind.Vectors,
        (FieldKind.Walls, 5) => FieldKind.Numbers,
        (FieldKind.Vectors, _) => FieldKind.Vector,
        (FieldKind.Item, 1 or 2) or (FieldKind.PlayerMade, >= 2 and <= 5) or (FieldKind.Vector or FieldKind.Numbers, _) => FieldKind.Number,
        _ => null,
    };
}
