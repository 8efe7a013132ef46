/*
 * Checks the files in which the player's own objects are kept: pictures whose names hold type, id
 * and time, one JSON file of names and sizes for each type, and one file for each character's body
 * parts. All of it happens in a temporary data folder without a running game. Tests usually write
 * with one serializer and read with a new one, so a value has to come from the file and not from
 * memory.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Tests.Storage;
using Game.App.Storing;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.WorldModel;

public sealed class DIYSerializerTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    /// <summary>
    /// The id must match in full, so "Teddy" doesn't find the pictures of "Teddy#7". Its place in
    /// the name matters too: the mask types have a number before the id, so
    /// "MultiCharacterMask1_Teddy#7_1" is not found.
    /// </summary>
    [Theory]
    [InlineData(DiyObjectType.Draggable, "Teddy#7", "Draggable_Teddy#7_20240305140709.png")]
    [InlineData(DiyObjectType.MultiCharacterMask2, "Teddy#7", "MultiCharacterMask2_1_Teddy#7_Head_20240305140709.png")]
    [InlineData(
        DiyObjectType.MultiCharacter, "Teddy#7",
        "MultiCharacter_Teddy#7_Head_20240305140709.png", "MultiCharacter_Teddy#7_display_20240305140710.png")]
    [InlineData(DiyObjectType.MultiCharacter, "Teddy")]
    [InlineData(DiyObjectType.MultiCharacterMask1, "Teddy#7")]
    public void Saved_pictures_are_found_by_the_type_and_id_of_their_object(DiyObjectType kind, string id, params string[] expected)
    {
        // Besides pictures of other types, the list holds a half-written file (".new"), a damaged
        // one and one without an id, none of which may be found.
        string[] pictures =
        [
            "Draggable_Teddy#7_20240305140709.png", "Draggable_20240305140709.png", ".Draggable_Teddy#7_20240305140711.png.new",
            "Draggable_Teddy#7_20240305140709.png.damaged",
            "MultiCharacter_Teddy#7_Head_20240305140709.png", "MultiCharacter_Teddy#7_display_20240305140710.png",
            "MultiCharacterMask1_Teddy#7_1_20240305140709.png", "MultiCharacterMask2_1_Teddy#7_Head_20240305140709.png",
        ];
        var serializer = new DIYSerializer { imageType = kind };
        // While the folder doesn't exist, `GetAllFiles` gives null but `GetFilesByID` an empty
        // list, so callers must check only the former for null.
        Assert.Null(serializer.GetAllFiles());
        Assert.Empty(serializer.GetFilesByID(id));

        Directory.CreateDirectory(Path.Combine(data.Folder, "SavedPictures"));
        // Empty files will do, since the search looks only at names.
        foreach (var picture in pictures) File.WriteAllText(Path.Combine(data.Folder, "SavedPictures", picture), "");

        Assert.Equal(expected.Order(), serializer.GetFilesByID(id).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void The_file_name_of_a_photo_contains_the_id_of_its_item()
    {
        Pixel[] pixels = [new(255, 0, 0), new(0, 255, 0, 0), new(0, 0, 255), new(9, 9, 9)];
        var serializer = NewSerializer();

        var path = serializer.SaveImage(Picture.FromPixels(2, 2, pixels), "Teddy#7");
        // A blank id is left out of the name, which gives "Edible_" and the time alone. The two
        // files therefore differ even if both are saved within the same second.
        serializer.SaveImage(Picture.FromPixels(2, 2, pixels), " ");

        // The time has 14 digits, year to second: "20" and 12 more, as in 20240305140709.
        Assert.Matches(@"/SavedPictures/Edible_Teddy#7_20\d{12}\.png$", path);
        Assert.Equal([path], serializer.GetFilesByID("Teddy#7"));
        Assert.Matches(@"/Edible_20\d{12}\.png$", serializer.GetAllFiles()!.Single(file => file != path));
        Assert.Equal(pixels[2], SerDes.DeserializeImage(path)!.ReadPixels()[2]);
        // A name that leads out of the picture folder is refused with an exception, so a picture
        // can't replace a save file.
        Assert.Throws<UnauthorizedAccessException>(() => serializer.AlternateSaveImage(
            Picture.FromPixels(2, 2, pixels), "../Home_gameData"));
    }

    [Fact]
    public void The_names_and_sizes_of_own_items_are_saved_in_one_file()
    {
        NewSerializer().SetObjectRotationAndScale("Teddy#7", 90, new Vector3(2, 0, 5));
        // A second serializer writes to the same file and must keep the rotation and size that the
        // first one saved.
        NewSerializer().SetObjectDisplayName("Teddy#7", "My bear");

        var serializer = NewSerializer();
        // A saved height of 0 means that the size was never changed.
        Assert.False(serializer.GetObjectRotationAndScale("Teddy#7", out var rotation, out var scale));
        // The depth of 5 is not saved and comes back as 1. Rotation and scale are filled in
        // although the method returns false.
        Assert.Equal((90, new Vector3(2, 0, 1)), (rotation, scale));
        Assert.True(serializer.GetObjectDisplayName("Teddy#7", out var displayName));
        Assert.Equal("My bear", displayName);

        Assert.False(serializer.GetObjectRotationAndScale("Rug#7", out rotation, out scale));
        Assert.Equal((0, Vector3.One), (rotation, scale));
        Assert.False(serializer.GetObjectDisplayName("Rug#7", out displayName));
        // Without a saved name, the part of the id before "#" is shown, so "Rug#7" becomes "Rug".
        Assert.Equal("Rug", displayName);
        const string names = """[{"name":"Teddy#7","displayName":"My bear"}]""";
        const string sizes = """[{"name":"Teddy#7","rotation":90,"scaleX":2,"scaleY":0}]""";
        // The text is compared exactly, including the order of the fields and the line break at
        // the end, so any change to the format shows up here.
        Assert.Equal(
            $$"""{"displayNameData":{{names}},"scaleRotateData":{{sizes}}}""" + "\n",
            File.ReadAllText(Path.Combine(data.Folder, "diyObjectData_Edible.json")));
    }

    /// <summary>An item without size, or as large as a town, could never be found again.</summary>
    [Theory]
    [InlineData("\"NaN\"", "1", "1")]
    [InlineData("0", "\"Infinity\"", "1")]
    [InlineData("0", "1", "1e9")]
    public void Impossible_sizes_count_as_unknown(string rotation, string width, string height)
    {
        // Each case has one impossible number among valid ones. NaN and Infinity are written as
        // strings because JSON has no such numbers.
        File.WriteAllText(
            Path.Combine(data.Folder, "diyObjectData_Edible.json"),
            $$"""{"scaleRotateData":[{"name":"Teddy#7","rotation":{{rotation}},"scaleX":{{width}},"scaleY":{{height}}}]}""");

        Assert.False(NewSerializer().GetObjectRotationAndScale("Teddy#7", out var angle, out var scale));
        // One bad number discards the whole entry: a width of 1e9 or a rotation of NaN gives no
        // rotation and the normal size.
        Assert.Equal((0, Vector3.One), (angle, scale));
    }

    [Fact]
    public void Two_serializers_of_the_same_file_keep_each_others_changes()
    {
        // Both exist before anything is saved, so neither can have loaded the other's change at
        // its creation. The third change, by the first serializer, would erase the rug's name if
        // it wrote only what it knew itself.
        var one = NewSerializer();
        var other = NewSerializer();
        one.SetObjectDisplayName("Teddy#7", "My bear");
        other.SetObjectDisplayName("Rug#7", "My rug");
        one.SetObjectRotationAndScale("Teddy#7", 90, Vector3.One);

        Assert.True(one.GetObjectDisplayName("Rug#7", out _));
        Assert.True(NewSerializer().GetObjectDisplayName("Rug#7", out _));
    }

    [Fact]
    public void A_characters_body_parts_are_saved_in_a_file_with_its_full_name()
    {
        var serializer = new DIYImageDataSerializer();
        serializer.Initialize("Ann#7");
        serializer.SetImageData([new() { bp = "Head", s = Vector3.One, r = Quaternion.Identity, p = new Vector3(0, 1.5f, 0) }], ["Wave"]);
        serializer.Serialize();

        const string head = """{"bp":"Head","s":{"x":1,"y":1,"z":1},"r":{"x":0,"y":0,"z":0,"w":1},"p":{"x":0,"y":1.5,"z":0}}""";
        Assert.Equal(
            $$"""{"character_ID":"Ann#7","imageData":[{{head}}],"AddedAnimationsData":["Wave"]}""" + "\n",
            File.ReadAllText(Path.Combine(data.Folder, "Ann#7.JSON")));
        Assert.Equal(1.5f, new DIYImageDataSerializer().DeserializeData("Ann#7").imageData!.Single().p.Y);
        // A character without a file gives an object whose `imageData` is null, not an exception.
        Assert.Null(new DIYImageDataSerializer().DeserializeData("Ben#7").imageData);
    }

    /// <summary>
    /// The type is part of the file name, so all serializers made here share
    /// diyObjectData_Edible.json.
    /// </summary>
    private static DIYSerializer NewSerializer() => new() { imageType = DiyObjectType.Edible };
}
