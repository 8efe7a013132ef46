/*
 * Checks what happens when save files are truncated, inconsistent, implausible or wrongly named.
 * Each test writes raw bytes through FileStorage and reads them back as records, then looks at the
 * files, warnings and settings that result. A damaged file gives a null record, a ".damaged" file
 * and the "was_reset" flag, while an empty one gives only null.
 */
using Engine.Storage;
using Engine.Tests.Storage;
using Game.Places.Saving;
using Game.WorldModel.Formats;

namespace Game.Tests.Places;

public sealed class GameDataFileTests : IDisposable
{
    /// <summary>
    /// Created before the storage, which is given no folder although its files turn up in
    /// data.Files().
    /// </summary>
    private readonly TemporaryData data = new();
    private readonly FileStorage files = new();

    public void Dispose() => data.Dispose();

    [Fact]
    public void A_damaged_save_file_does_not_affect_other_places()
    {
        var room = SaveFormat.ToBytes(new GameData("1") { objects = [new BaseData { name = "Cup" }] });
        files.GetPrimaryDataFile("Home").Write(room);
        // Without its last five bytes, the record ends too early.
        files.GetPrimaryDataFile("diy_Castle").Write(room[..^5]);

        Assert.Null(Read("diy_Castle"));
        // The second read must give null again without another warning, as the single warning
        // below shows.
        Assert.Null(Read("diy_Castle"));
        Assert.Equal("Cup", Read("Home")!.objects!.Single().name);
        Assert.Equal(["Home_gameData", "Settings/settings.json", "diy_Castle_gameData", "diy_Castle_gameData.damaged"], data.Files());
        Assert.Single(data.Warnings);
    }

    /// <summary>One wrong bit can hide some of the items, and the next save would lose them.</summary>
    [Theory]
    [InlineData("90 91 93 A3'Cup' 00 00 A1'1' C0 C0", true)]
    [InlineData("91 91 93 A3'Cup' 00 00 A1'1'", true)]
    [InlineData("90", true)]
    [InlineData("C0", false)]
    [InlineData("", false)]
    public void A_save_file_with_inconsistent_lengths_is_damaged_but_an_empty_one_is_not(string content, bool isDamaged)
    {
        files.GetPrimaryDataFile("Home").Write(Formats.Notation.Bytes(content));

        Assert.Null(Read("Home"));
        // The file and the flag must agree: both are there after damage, and neither for empty
        // content.
        Assert.Equal(
            (isDamaged, isDamaged), (File.Exists(Path.Combine(data.Folder, "Home_gameData.damaged")), Settings.GetFlag("was_reset")));
    }

    /// <summary>A character may have held the reward for a full page, which the game would never give again.</summary>
    [Fact]
    public void A_damaged_character_file_marks_lost_rewards_to_be_given_back()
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
    public void A_save_file_with_an_item_outside_the_world_is_damaged(string item)
    {
        // The cup is the only item in the first case and lies inside a box in the second, so
        // nested positions must be checked too.
        files.GetPrimaryDataFile("Home").Write(Formats.Notation.Bytes($"91 91 {item}"));

        Assert.Null(Read("Home"));
        Assert.Equal(["Home_gameData.damaged"], data.Files().Where(static file => file.EndsWith("damaged")));
    }

    [Theory]
    [InlineData("../../Castle")]
    [InlineData("SavedPictures/Castle")]
    [InlineData("..\\Castle")]
    public void A_place_with_a_path_in_its_name_cannot_be_saved(string name)
    {
        Assert.Throws<UnauthorizedAccessException>(() => files.GetPrimaryDataFile(name).Write([0xC0]));
        // The refusal must come before anything is written.
        Assert.Empty(data.Files());
    }

    /// <summary>
    /// Returns null if the callback gets null. The callback must run before ReadRecord returns, or
    /// the result would be lost.
    /// </summary>
    private GameData? Read(string room)
    {
        GameData? read = null;
        files.GetPrimaryDataFile(room).ReadRecord<GameData>(record => read = record);
        return read;
    }
}
