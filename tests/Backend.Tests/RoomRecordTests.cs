using MessagePack;

namespace Backend.Tests;

/// <summary>Rooms come from unknown senders: their items are counted, or the room is refused, without building anything.</summary>
public sealed class RoomRecordTests
{
    [Theory]
    [InlineData(12, 12)]
    [InlineData(RoomRecord.MostThings, RoomRecord.MostThings)]
    [InlineData(1_000_000, RoomRecord.MostThings + 1)]
    public void Things_are_counted_until_they_are_too_many(int things, int expected) => Assert.Equal(expected, RoomRecord.CountThings(Write(room =>
    {
        room.WriteArrayHeader(1);
        room.WriteArrayHeader(things);
        for (var i = 0; i < things; i++) room.WriteArrayHeader(0);
        return room;
    })));

    [Theory]
    [InlineData("")]
    [InlineData("AAAA")]
    [InlineData("wA==")] // nil
    [InlineData("kd3/////")] // announces four billion items
    [InlineData("lJDb/////w==")] // announces a name of four billion letters
    [InlineData("kZDA")] // has data after its end
    public void What_is_no_room_is_known(string base64) => Assert.Null(RoomRecord.CountThings(Convert.FromBase64String(base64)));

    [Theory]
    [InlineData(true)] // items within items
    [InlineData(false)] // in an unknown field
    public void Depth_is_not_taken_on_trust(bool isThing) => Assert.Null(RoomRecord.CountThings(Write(room =>
    {
        room.WriteArrayHeader(5);
        if (!isThing) room.WriteNil();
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
