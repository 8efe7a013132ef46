/*
 * Checks that a broken room file harms only its own room and that room names cannot lead out of
 * the data folder. The tests write through FileStorage and compare what TemporaryData then finds
 * in the folder.
 */
using Engine.Tests.Storage;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;

namespace Game.Tests.WorldModel;

public sealed class GameDataFileTests : IDisposable
{
    private readonly TemporaryData data = new();
    private readonly FileStorage files = new();

    public void Dispose() => data.Dispose();

    [Fact]
    public void A_damaged_room_costs_that_room_and_nothing_else()
    {
        var room = SaveFormat.ToBytes(new GameData("1") { objects = [new BaseData { name = "Cup" }] });
        files.GetPrimaryDataFile("Home").Write(room);
        // Without its last five bytes the record is incomplete. It is read twice below: the
        // damaged file is kept under a second name, and the second read must not warn again.
        files.GetPrimaryDataFile("diy_Castle").Write(room[..^5]);

        Assert.Null(Read("diy_Castle"));
        Assert.Null(Read("diy_Castle"));
        Assert.Equal("Cup", Read("Home")!.objects!.Single().name);
        Assert.Equal(["Home_gameData", "diy_Castle_gameData", "diy_Castle_gameData.damaged"], data.Files());
        Assert.Single(data.Warnings);
    }

    [Theory]
    [InlineData("../../Castle")]
    [InlineData("SavedPictures/Castle")]
    [InlineData("..\\Castle")]
    public void Rooms_of_other_players_can_not_be_written_elsewhere(string name)
    {
        Assert.Throws<UnauthorizedAccessException>(() => files.GetPrimaryDataFile(name).Write([0xC0]));
        Assert.Empty(data.Files());
    }

    /// <summary>
    /// ReadRecord hands its result to a callback, which has to run before this method returns. Null
    /// stands for a record that could not be read.
    /// </summary>
    private GameData? Read(string room)
    {
        GameData? read = null;
        files.GetPrimaryDataFile(room).ReadRecord<GameData>(record => read = record);
        return read;
    }
}
