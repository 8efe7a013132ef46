/*
 * Checks how records and photos are saved to and read from the data folder, and above all that
 * damage, missing files or odd input don't cost the player any data. Each test works in a
 * temporary folder, often writes or spoils a file there directly, and then reads it through
 * SerDes. The folder listing, warnings and backups of the temporary data show what happened
 * besides the returned value.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Tests.Storage;
using Game.App.Storing;
using static Game.App.Storing.SerDes.EncodingType;

namespace Game.Tests.App;

public sealed class SerDesTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no case sees the files of
    /// another.
    /// </summary>
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    [Fact]
    public void A_record_without_public_fields_is_refused()
    {
        // Such a record would be saved without its content, so it is refused before a file
        // appears. An empty dictionary has nothing to save either, but is a valid value.
        Assert.Throws<ArgumentException>(() => SerDes.Serialize("hidden.json", new Hidden(7), JSON));
        Assert.False(SerDes.Exists("hidden.json", isPersistentData: true));
        SerDes.Serialize("empty.json", new Dictionary<string, int>(), JSON);
    }

    [Fact]
    public void Records_are_saved_as_JSON_with_the_names_of_their_fields()
    {
        // JSON has no number for NaN, so it is saved as the text "NaN" and has to come back as a
        // float. The name checks that "ë" and "+" are written as they are, not as escapes.
        var outfit = new Outfit { name = "Zoë+1", sizes = [1.5f, float.NaN], place = new Vector3(1, 2, 0), color = Color.White };

        SerDes.Serialize("outfit.json", outfit, JSON);
        var read = SerDes.Deserialize<Outfit>("outfit.json", JSON)!;

        Assert.Equal(
            """{"name":"Zoë+1","sizes":[1.5,"NaN"],"place":{"x":1,"y":2,"z":0},"color":{"r":1,"g":1,"b":1,"a":1}}""" + "\n",
            File.ReadAllText(Path.Combine(data.Folder, "outfit.json")));
        Assert.Equal((outfit.name, outfit.place, outfit.color), (read.name, read.place, read.color));
        Assert.Equal(outfit.sizes, read.sizes);
    }

    [Fact]
    public void Null_values_in_a_JSON_file_are_ignored()
    {
        File.WriteAllText(
            Path.Combine(data.Folder, "wardrobe.json"),
            """{"owner":null,"outfits":[null,{"name":"Cape"},null],"byDay":{"Monday":null,"Friday":{"name":null}}}""");

        var wardrobe = SerDes.Deserialize<Wardrobe>("wardrobe.json", JSON)!;

        // The owner keeps the initial value of its field, and null entries vanish from the list
        // and the dictionary. Friday stays, because its outfit exists and only the name in it is
        // null.
        Assert.Equal(("Ann", "Cape", "Friday"), (wardrobe.owner, wardrobe.outfits.Single().name, wardrobe.byDay.Single().Key));
        Assert.Empty(data.Warnings);
    }

    [Fact]
    public void A_dictionary_is_read_from_a_list_of_keys_and_values()
    {
        var table = SerDes.DeserializeFileContents<DictionaryData>(
            """{"serializedKVArray":[{"key":"cup","val":"Tasse"},{"key":"bed","val":"Bett"}]}""", JSON)!;

        Assert.Equal(new() { ["cup"] = "Tasse", ["bed"] = "Bett" }, table.ToDictionary());
    }

    [Fact]
    public void Reading_a_missing_record_returns_an_empty_value_and_creates_its_file()
    {
        Assert.Null(SerDes.Deserialize<Outfit>("outfit.json", JSON));
        // The second call finds the file that the first one created, which must not count as a
        // damaged record.
        Assert.Null(SerDes.Deserialize<Outfit>("outfit.json", JSON));
        Assert.Equal([], SerDes.Deserialize<byte[]>("unlocked_collections", Binary)!);
        Assert.Equal(["outfit.json", "unlocked_collections"], data.Files());
        Assert.Null(SerDes.DeserializeImage("photo.png"));
    }

    [Fact]
    public void A_damaged_record_is_kept_when_a_new_one_is_saved()
    {
        // The text breaks off within a value, as after an interrupted save.
        File.WriteAllText(Path.Combine(data.Folder, "outfit.json"), """{"name":"Zo""");

        Assert.Null(SerDes.Deserialize<Outfit>("outfit.json", JSON));
        SerDes.Serialize("outfit.json", new Outfit(), JSON);

        // The unreadable file was set aside under another name, so the new record didn't overwrite
        // it.
        Assert.Equal(["outfit.json", "outfit.json.damaged"], data.Files());
        Assert.Single(data.Warnings);
    }

    /// <summary>A picture file with a damaged middle can still be read, but is white from there on.</summary>
    [Fact]
    public void A_damaged_photo_is_restored_from_its_backup_but_a_replaced_photo_is_not()
    {
        var random = new Random(1);
        var photo = CreateRandomPhoto(random);
        var replacement = CreateRandomPhoto(random);
        SerDes.SerializeImage("photo.png", photo);
        var file = Path.Combine(data.Folder, "photo.png");
        var damaged = File.ReadAllBytes(file);
        // The photo holds about 7200 random bytes, which hardly compress, so the cleared 512 bytes
        // in the middle fall into the pixel data and not into the header.
        damaged.AsSpan(damaged.Length / 2, 512).Clear();
        File.WriteAllBytes(file, damaged);
        Assert.Equal(photo.ReadPixels(), SerDes.DeserializeImage("photo.png")!.ReadPixels());

        // This file differs from the backup but is intact, so it has to win. A mere comparison
        // with the backup would bring the old photo back.
        File.WriteAllBytes(file, replacement.EncodePng());
        Assert.Equal(replacement.ReadPixels(), SerDes.DeserializeImage("photo.png")!.ReadPixels());
    }

    /// <summary>
    /// An adult may have copied the photo from another program, or the disk may have damaged the bytes that hold its size.
    /// </summary>
    [Fact]
    public void A_photo_is_found_even_in_another_format_or_with_a_damaged_width()
    {
        var photo = Picture.FromPixels(60, 60, [.. Enumerable.Repeat(new Pixel(200, 100, 0), 3600)]);
        // The content is a JPEG despite the name, so the format has to be recognized from the
        // bytes. Only the width is compared, as JPEG doesn't keep exact pixels.
        File.WriteAllBytes(Path.Combine(data.Folder, "other.png"), photo.EncodeJpeg());
        Assert.Equal(60, SerDes.DeserializeImageLazily("other.png")?.Width);

        SerDes.SerializeImage("photo.png", photo);
        var damaged = File.ReadAllBytes(Path.Combine(data.Folder, "photo.png"));
        // The width of a PNG is stored in bytes 16 to 19, highest first. Bit 64 of byte 18 adds 64
        // * 256, which turns 60 into 16444.
        damaged[18] ^= 64; // the width
        File.WriteAllBytes(Path.Combine(data.Folder, "photo.png"), damaged);
        Assert.Equal(photo.ReadPixels(), SerDes.DeserializeImageLazily("photo.png")?.ReadPixels());
    }

    /// <summary>
    /// A damaged photo without a copy has to count as missing. The game can then show something else than a white wall or an empty button.
    /// </summary>
    [Fact]
    public void A_damaged_photo_without_a_backup_is_not_found()
    {
        var random = new Random(1);
        var photo = CreateRandomPhoto(random);
        var replacement = CreateRandomPhoto(random);
        SerDes.SerializeImage("photo.png", photo);
        var file = Path.Combine(data.Folder, "photo.png");
        var damaged = File.ReadAllBytes(file);
        // One flipped bit is enough, as the checksums in a PNG reveal it even if the picture can
        // still be decoded.
        damaged[damaged.Length / 2] ^= 4;
        File.WriteAllBytes(file, damaged);
        Assert.Equal(photo.ReadPixels(), SerDes.DeserializeImageLazily("photo.png")?.ReadPixels());

        // The damage is written again, so that the next check holds even if the read above has
        // repaired the file.
        File.WriteAllBytes(file, damaged);
        data.DeleteBackups();
        Assert.Null(SerDes.DeserializeImageLazily("photo.png"));
        Assert.Null(SerDes.DeserializeImageLazily("photo.png")); // each place asks for it again

        File.WriteAllBytes(file, photo.EncodePng());
        var found = SerDes.DeserializeImageLazily("photo.png")!;
        // Without backups, the pixels below can only come from the photo's own file or from
        // memory.
        data.DeleteBackups();
        File.WriteAllBytes(file, replacement.EncodePng());
        Assert.Equal(replacement.ReadPixels(), found.ReadPixels()); // the pixels are read from the disk only now
    }

    /// <summary>A wrong bit in a field's name would hide its value, and the next save would lose it.</summary>
    [Theory]
    [InlineData("""{"nale":"Zoë","sizes":[]}""", true)]
    [InlineData("""{"name":"Zoë","colour":"red"}""", false)] // written by an older or newer version of the game
    public void A_misspelt_field_name_counts_as_damage_but_an_unknown_one_does_not(string text, bool isDamage)
    {
        // "m" and "l" differ in a single bit (6D and 6C in hexadecimal), so "nale" is what one
        // wrong bit makes of "name".
        File.WriteAllText(Path.Combine(data.Folder, "outfit.json"), text);

        Assert.Equal(isDamage, SerDes.Deserialize<Outfit>("outfit.json", JSON) is null);
        // Reading alone moves a damaged file aside, without waiting for the next save.
        Assert.Equal([isDamage ? "outfit.json.damaged" : "outfit.json"], data.Files());
    }

    [Fact]
    public void Overwriting_a_record_changes_only_the_given_fields_and_none_if_one_is_invalid()
    {
        var outfit = new Outfit { name = "Ann", place = Vector3.One };

        SerDes.DeserializeFileContentsOverwrite("""{"place":{"x":3},"unknown":1}""", outfit, JSON);
        // A nested value is replaced as a whole: y and z become 0 and don't keep their 1. The name
        // isn't in the text and stays.
        Assert.Equal(("Ann", new Vector3(3, 0, 0)), (outfit.name, outfit.place));

        Assert.ThrowsAny<Exception>(() => SerDes.DeserializeFileContentsOverwrite("""{"name":"Ben","place":"here"}""", outfit, JSON));
        // The valid name comes before the invalid place, so it may not be applied until the whole
        // text has been read.
        Assert.Equal("Ann", outfit.name);

        // There is no such file, which leaves the outfit as it is.
        SerDes.DeserializeAndOverwrite("blank.json", outfit, isPersistentData: true);
        Assert.Equal("Ann", outfit.name);
    }

    [Fact]
    public void Only_files_in_the_data_folder_can_be_deleted_or_renamed()
    {
        var outside = Path.Combine(Path.GetTempPath(), $"outside-{Guid.NewGuid()}");
        File.WriteAllText(outside, "");
        foreach (var name in new[] { "a", "b", "full/inside" })
        {
            Directory.CreateDirectory(Path.Combine(data.Folder, "full"));
            File.WriteAllText(Path.Combine(data.Folder, name), name);
        }
        try
        {
            Assert.False(SerDes.Delete(outside));
            // The relative path leads out of the data folder, so the target is checked as well as
            // the source.
            Assert.False(SerDes.Rename("a", $"../{Path.GetFileName(outside)}2"));
            // A file named b exists and must not be overwritten. Its name is its content, but the
            // later delete only needs it to be there.
            Assert.False(SerDes.Rename("a", "b"));
            Assert.False(SerDes.Delete("full"));
            Assert.False(SerDes.Delete("missing"));
            // A full path is accepted as long as it points into the data folder.
            Assert.True(SerDes.Rename("a", Path.Combine(data.Folder, "c")));
            Assert.True(SerDes.Delete("b"));
            Assert.Equal(["c", "full/inside"], data.Files());
            Assert.True(File.Exists(outside));
        }
        finally
        {
            File.Delete(outside);
        }
    }

    [Fact]
    public void Deleting_everything_keeps_non_empty_and_reserved_folders()
    {
        foreach (var folder in new[] { "Editor", "empty", "full" }) Directory.CreateDirectory(Path.Combine(data.Folder, folder));
        File.WriteAllText(Path.Combine(data.Folder, "full", "inside"), "");
        File.WriteAllText(Path.Combine(data.Folder, "Home_gameData"), "");

        // The result is false because "full" still holds a file. The rest is deleted all the same:
        // the loose file and the empty folder are gone.
        Assert.False(SerDes.DeleteAll());
        Assert.Equal(["full/inside"], data.Files());
        Assert.False(Directory.Exists(Path.Combine(data.Folder, "empty")));

        File.Delete(Path.Combine(data.Folder, "full", "inside"));
        // With its file removed, "full" no longer stands in the way. The reserved folder "Editor"
        // stays although it is empty, and doesn't turn the result into a failure.
        Assert.True(SerDes.DeleteAll());
        Assert.True(Directory.Exists(Path.Combine(data.Folder, "Editor")));
    }

    /// <summary>
    /// Red and green are random, so two photos from one generator differ and the files stay large
    /// enough to be damaged in the middle. The tests pass a fixed seed, which gives the same
    /// pictures in each run.
    /// </summary>
    private static Picture CreateRandomPhoto(Random random) =>
        Picture.FromPixels(
            60, 60, [.. Enumerable.Range(0, 3600).Select(_ => new Pixel((byte)random.Next(256), (byte)random.Next(256), 0))]);

    private sealed class Outfit
    {
        public string? name;
        public List<float>? sizes;
        public Vector3 place;
        public Color color;

        public int Count => sizes?.Count ?? 0; // only fields are saved, not properties

        /// <summary>
        /// Differs from the field only in its capital letter, so it would show up as a second list
        /// if properties were saved too.
        /// </summary>
        public List<float>? Sizes => sizes;
    }

    private sealed class Wardrobe
    {
        /// <summary>
        /// The initial value tells an ignored null from one that was applied: it survives only if
        /// the null is skipped.
        /// </summary>
        public string owner = "Ann";
        public List<Outfit> outfits = [];
        public Dictionary<string, Outfit> byDay = [];
    }

    private sealed class Hidden(int number)
    {
        private readonly int number = number;

        public override string ToString() => $"{number}";
    }
}
