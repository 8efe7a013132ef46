using Engine.Storage;
using Engine.Tests.Storage;
using Game.Places.Saving;
using Game.WorldModel.Formats;

namespace Game.Tests.Places;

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
        files.GetPrimaryDataFile("diy_Castle").Write(room[..^5]);

        Assert.Null(Read("diy_Castle"));
        Assert.Null(Read("diy_Castle"));
        Assert.Equal("Cup", Read("Home")!.objects!.Single().name);
        Assert.Equal(["Home_gameData", "Settings/settings.json", "diy_Castle_gameData", "diy_Castle_gameData.damaged"], data.Files());
        Assert.Single(data.Warnings);
    }

    /// <summary>One wrong bit can make a room look smaller than it is, and the next save would lose the rest.</summary>
    [Theory]
    [InlineData("90 91 93 A3'Cup' 00 00 A1'1' C0 C0", true)]
    [InlineData("91 91 93 A3'Cup' 00 00 A1'1'", true)]
    [InlineData("90", true)]
    [InlineData("C0", false)]
    [InlineData("", false)]
    public void A_room_that_holds_more_than_it_says_is_damaged_and_an_empty_file_was_never_saved(string content, bool isDamaged)
    {
        files.GetPrimaryDataFile("Home").Write(Formats.Notation.Bytes(content));

        Assert.Null(Read("Home"));
        Assert.Equal((isDamaged, isDamaged), (File.Exists(Path.Combine(data.Folder, "Home_gameData.damaged")), Settings.GetFlag("was_reset")));
    }

    /// <summary>A character may have held a present for a full page, which is never given again.</summary>
    [Fact]
    public void When_nobody_can_tell_any_more_who_held_what_presents_are_looked_for()
    {
        files.GetCharacterDataFile().Write(Formats.Notation.Bytes("90"));

        files.GetCharacterDataFile().ReadRecord<CharacterData>(Assert.Null);
        Assert.True(Settings.GetFlag("was_reset"));
    }

    /// <summary>
    /// One wrong byte can move an item so far away that the room never finishes loading, wherever the item is in the file.
    /// </summary>
    [Theory]
    [InlineData("93 A3'Cup' CA 4E6E6B28 00")]
    [InlineData("98 A3'Box' 00 00 C0 C0 C0 C0 91 91 93 A3'Cup' 00 CA CE6E6B28")]
    public void A_thing_beyond_the_end_of_the_world_is_damage(string thing)
    {
        files.GetPrimaryDataFile("Home").Write(Formats.Notation.Bytes($"91 91 {thing}"));

        Assert.Null(Read("Home"));
        Assert.Equal(["Home_gameData.damaged"], data.Files().Where(static file => file.EndsWith("damaged")));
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

    private GameData? Read(string room)
    {
        GameData? read = null;
        files.GetPrimaryDataFile(room).ReadRecord<GameData>(record => read = record);
        return read;
    }
}
