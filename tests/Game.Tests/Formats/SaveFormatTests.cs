/*
 * Pins down the bytes of save files and the way in which names in a downloaded scene are replaced.
 * Expected bytes are written in the notation that Bytes converts, and are compared as hexadecimal
 * text so that a failure can be read. Records gives one example or more for each kind of record,
 * which is written, read and written again. The tests at the end call UpdateObjectNames and
 * UpdateDownloadedObjects on rooms in memory, where a name leads to an online id and the id to the
 * name on this device.
 */
using System.Numerics;
using Engine.Drawing;
using Game.WorldModel.Formats;
using MessagePack;
using static Game.Tests.Formats.Notation;

namespace Game.Tests.Formats;

public sealed class SaveFormatTests
{
    /// <summary>
    /// CA announces a float of four bytes. The game writes coordinates in this form even when they
    /// are whole numbers.
    /// </summary>
    private const string Zero = "CA 00000000";
    private const string One = "CA 3F800000";
    /// <summary>
    /// The bytes of NewCup: eleven fields, of which the first three are the name, 0.5 and -2, and
    /// the sixth is the reference with its id. C0 stands for null. Both must be changed together.
    /// </summary>
    private const string Cup = $"9B A3'Cup' CA 3F000000 CA C0000000 C0 C0 91 A2'id' C0 C0 C0 C0 C0";

    private static BaseData NewCup() => new() { name = "Cup", x = 0.5f, y = -2, refData = new RefData { id = "id" } };

    /// <summary>Players' save files consist of these bytes. If a record reads or writes others, players lose their rooms.</summary>
    public static TheoryData<object, string> Records() => new()
    {
        { NewCup(), Cup },
        { new BaseData { name = "Bär", section = "Küche" }, $"9B A4'Bär' {Zero} {Zero} C0 C0 C0 C0 C0 C0 C0 A6'Küche'" },
        { new RefData(), "91 C0" },
        { new GeneratorData { numLeft = 127 }, "91 7F" },
        { new GeneratorData { numLeft = 128 }, "91 CC80" },
        { new GeneratorData { numLeft = 70000 }, "91 CE00011170" },
        { new GeneratorData { parts = new() { ["Tap"] = new() { numLeft = 3 } } }, "92 00 81 A3'Tap' 91 03" },
        { new SnapPointData { hasSnappedOnce = true }, "93 C0 C0 C3" },
        {
            new SnapPointData { name = "never saved", snappablesData = [NewCup()], snapPointMap = new() { ["Top"] = new() } },
            $"93 91 {Cup} 81 A3'Top' 93 C0 C0 C2 C2"
        },
        { new ContainerData([NewCup()]), $"91 91 {Cup}" },
        { new RandomItemContainerData { numItemsGenerated = 3, savedTime = "now", secondsElapsed = -1 }, "94 90 03 A3'now' FF" },
        { new RandomItemContainerData { objects = null, numItemsGenerated = -33, secondsElapsed = 200 }, "94 C0 D0DF C0 CCC8" },
        { new DoorData { isOpen = true, containerData = new(), randomItemContainerData = new() }, "93 C3 91 90 94 90 00 C0 00" },
        { new DIYObjectData { type = 11, name = "Rug#7f", rotation = 1, z = 1 }, $"96 0B A6'Rug#7f' {One} {Zero} {Zero} {One}" },
        {
            new DiyBgSaveData
            {
                // Five of the six fields are set. The missing one is written as C0 but the empty
                // scale map as 80, so null and empty remain different.
                bgReskinnerMap = new() { ["Wall"] = "Dots" },
                diyBgPositionMap = new() { ["Wall"] = new Vector3(0, 1, 0) },
                diyBgScaleMap = [],
                bgColorMap = new() { ["Wall"] = new Color(1, 0, 0, 1) },
                bgSliderValueMap = new() { ["Wall"] = 1 },
            },
            $"96 81 A4'Wall' A4'Dots' 81 A4'Wall' 93 {Zero} {One} {Zero} 80 81 A4'Wall' 94 {One} {Zero} {Zero} {One} C0 81 A4'Wall' {One}"
        },
        {
            new GameData("1.2.0") { objects = [NewCup()], objectNameToOnlineIDMap = new() { ["Rug"] = "17" } },
            $"94 91 {Cup} A5'1.2.0' C0 81 A3'Rug' A2'17'"
        },
        { new CharacterData(), "92 80 C0" },
        { new CharacterData { snapPointDataMap = null, characterToSceneMap = new() { ["Ann"] = "" } }, "92 C0 81 A3'Ann' A0" },
        { new UnlockedCollectionItemsSaveData { unlockedCollectionItems = ["pie"], rewardsReceived = [] }, "92 91 A3'pie' 90" },
    };

    [Theory]
    [MemberData(nameof(Records))]
    public void Records_are_written_as_fixed_bytes_and_read_back_unchanged(object record, string notation)
    {
        // The record's own type is passed on below, because the parameter is only an object and
        // wouldn't say which format to use.
        var bytes = Bytes(notation);

        Assert.Equal(
            Convert.ToHexString(bytes), Convert.ToHexString(MessagePackSerializer.Serialize(record.GetType(), record, SaveFormat.Options)));

        // Compares bytes again instead of records, so a value that isn't saved, such as the name
        // of a SnapPointData, doesn't count as a difference.
        var read = MessagePackSerializer.Deserialize(record.GetType(), bytes, SaveFormat.Options);
        Assert.Equal(
            Convert.ToHexString(bytes), Convert.ToHexString(MessagePackSerializer.Serialize(record.GetType(), read, SaveFormat.Options)));
    }

    /// <summary>Files of older and newer versions of the game, and numbers in other encodings than ours.</summary>
    [Theory]
    [InlineData("92 90 A1'1'", "94 90 A1'1' C0 C0")] // from before walls and names were saved
    [InlineData("91 C0", "94 C0 C0 C0 C0")] // missing fields are null, not the defaults of a new record
    [InlineData("91 91 93 A3'Cup' 03 CB C000000000000000", $"94 91 9B A3'Cup' CA 40400000 CA C0000000 C0 C0 C0 C0 C0 C0 C0 C0 C0 C0 C0")]
    // Has two fields that this version doesn't know.
    [InlineData("96 90 C0 C0 C0 82 01 93 C0 92 01 02 C3 A1'k' 80 C7 02 05 AAAA", "94 90 C0 C0 C0")]
    // A null item is left out.
    [InlineData(
        "91 93 C0 90 91 A1'x'",
        $"94 92 9B C0 {Zero} {Zero} C0 C0 C0 C0 C0 C0 C0 C0 9B A1'x' {Zero} {Zero} C0 C0 C0 C0 C0 C0 C0 C0 C0 C0 C0")]
    // Invalid coordinates become 0.
    [InlineData("91 91 93 A1'x' CA 7FC00000 CA FF800000", $"94 91 9B A1'x' {Zero} {Zero} C0 C0 C0 C0 C0 C0 C0 C0 C0 C0 C0")]
    [InlineData("C0", "C0")]
    public void Save_files_of_older_and_newer_versions_can_be_read(string notation, string rewritten) =>
        Assert.Equal(
            Convert.ToHexString(Bytes(rewritten)),
            Convert.ToHexString(SaveFormat.ToBytes(SaveFormat.FromBytes<GameData>(Bytes(notation)))));

    [Fact]
    public void The_header_of_a_text_depends_on_its_length_in_bytes_not_characters()
    {
        // An ä has two bytes, so 15 letters make 30 bytes and still fit the short header, A0 + 30
        // = BE. With 16 letters it is 32 bytes, one more than that header can hold. With 128 it is
        // 256, which needs a length of two bytes. Counting letters would give AF for the first
        // text.
        foreach (var (letters, header) in new[] { (15, "BE"), (16, "D920"), (127, "D9FE"), (128, "DA0100") })
        {
            var text = new string('ä', letters);
            Assert.Equal(
                Convert.ToHexString(Bytes($"91 {header} '{text}'")), Convert.ToHexString(SaveFormat.ToBytes(new RefData { id = text })));
        }
    }

    [Fact]
    public void A_downloaded_scene_uses_the_local_names_of_its_objects()
    {
        var room = new GameData
        {
            objects = [Made("Rug#ann"), Made("Lamp#ann"), NewCup()], objectNameToOnlineIDMap = new() { ["Rug"] = "17", ["Lamp"] = "18" }
        };

        // The rug is found in two steps: the part of its name before the # leads to 17, and 17 to
        // the new name. The lamp's 18 isn't in the dictionary, so its name stays, and the cup has
        // no such name at all.
        room.UpdateObjectNames(new() { ["17"] = "Rug2#ben" });

        Assert.Equal(["Rug2#ben", "Lamp#ann", null], room.objects.Select(item => item.diyObjectData?.name));
    }

    /// <summary>The gallery has lost the lamp, and the ball was deleted before the scene was uploaded.</summary>
    [Theory]
    [InlineData("ann", "Lamp#ann", "Ball#ann")] // she gets her own scene back, and may still have these objects
    [InlineData("ben", "#", "#")] // he may have others with the same names
    public void Objects_that_were_not_downloaded_with_a_scene_count_as_deleted_unless_the_player_made_them(
        string player, string lamp, string ball)
    {
        // The rug has an id and was downloaded, the lamp has an id but wasn't, and the ball has no
        // id.
        var room = new GameData
        {
            objects = [Made("Rug#ann"), Made("Lamp#ann"), Made("Ball#ann")],
            objectNameToOnlineIDMap = new() { ["Rug"] = "17", ["Lamp"] = "18" }
        };

        // The player's name is compared with what follows the # in a name. So ann keeps her lamp
        // and ball, while for ben both become "#", the mark of a deleted object.
        room.UpdateDownloadedObjects(new() { ["17"] = "Rug 2#ben" }, player);

        Assert.Equal(["Rug 2#ben", lamp, ball], room.objects.Select(item => item.diyObjectData?.name));
    }

    [Fact]
    public void Photographed_walls_that_were_not_downloaded_with_a_scene_count_as_deleted()
    {
        // Clouds has no online id. Unlike the ball in the test above, it must keep its name, since
        // a wall pattern without an id needn't be one that a player has photographed.
        var room = new GameData
        {
            diyBgSaveData = new() { bgReskinnerMap = new() { ["Wall"] = "Wall1", ["Floor"] = "Floor1", ["Roof"] = "Clouds" } },
            objectNameToOnlineIDMap = new() { ["Wall1"] = "17", ["Floor1"] = "18" }
        };

        // Only 18 was downloaded, so the floor gets its local name and the wall, whose id is 17,
        // becomes "#".
        room.UpdateDownloadedObjects(new() { ["18"] = "Floor1 2#ben" }, "ben");

        Assert.Equal(["#", "Floor1 2#ben", "Clouds"], room.diyBgSaveData.bgReskinnerMap.Values);
    }

    /// <summary>
    /// Makes an item with nothing but the name that the tests above look at.
    /// </summary>
    private static BaseData Made(string name) => new() { diyObjectData = new DIYObjectData { name = name } };
}
