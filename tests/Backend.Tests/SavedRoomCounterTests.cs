using MessagePack;

namespace Backend.Tests;

/// <summary>Rooms come from unknown senders: their items are counted, or the room is refused, without building anything.</summary>
public sealed class SavedRoomCounterTests
{
    [Theory]
    [InlineData(12, 12)]
    [InlineData(SavedRoomCounter.MaxItems, SavedRoomCounter.MaxItems)]
    [InlineData(1_000_000, SavedRoomCounter.MaxItems + 1)]
    public void Counting_stops_once_a_room_has_too_many_items(int items, int expected) =>
        Assert.Equal(expected, SavedRoomCounter.CountItems(Write(room =>
        {
            room.WriteArrayHeader(1);
            room.WriteArrayHeader(items);
            for (var i = 0; i < items; i++) room.WriteArrayHeader(0);
            return room;
        })));

    [Theory]
    [InlineData("")]
    [InlineData("AAAA")]
    [InlineData("wA==")] // nil
    [InlineData("kd3/////")] // announces four billion items
    [InlineData("lJDb/////w==")] // announces a name of four billion letters
    [InlineData("kZDA")] // has data after its end
    public void Invalid_room_data_is_rejected(string base64) => Assert.Null(SavedRoomCounter.CountItems(Convert.FromBase64String(base64)));

    [Theory]
    [InlineData(true)] // items within items
    [InlineData(false)] // in an unknown field
    public void Extremely_deep_nesting_is_rejected(bool isItem) => Assert.Null(SavedRoomCounter.CountItems(Write(room =>
    {
        room.WriteArrayHeader(5);
        if (!isItem) room.WriteNil();
        for (var i = 0; i < 5_000_000; i++) room.WriteArrayHeader(1);
        return room;
    })));

    private delegate MessagePackWriter Writing(MessagePackWriter room);

    private static byte[] Write(Writing write)
    {
        var buffer = new System.Buffers.ArrayBufferWriter<byte>();
        write(new MessagePackWriter(buffer)).Flush();
        return buffer.WrittenSpan.ToArray();
    }
}
