/*
 * Checks that the contents of a place survive harm to the data folder. Each test makes friends and
 * a toy with MakeAll, which ends with Quit and returns what the place contains, then damages files
 * or moves the folder away, and compares that list with what FindAfterRestart finds in a new game
 * on the same folder. The comparison is exact, so something extra fails as much as something
 * missing.
 */
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Engine.Tests.Storage;
using Game.Characters;
using Game.Diy.People;
using Game.Tests.Behaviours;
using Game.Tests.Diy;

namespace Game.Tests.LongPlay;

/// <summary>Tests that nothing a player has made is lost when files are damaged or the drive is disconnected.</summary>
public sealed class DamagedDiskTests
{
    [Fact]
    public void One_wrong_bit_in_each_file_loses_no_items_or_characters()
    {
        using var data = new TemporaryData();
        var made = MakeAll(data.Folder);
        RandomGames.Play(few: 2, many: 100, seed =>
        {
            var random = new Random(seed);
            // Empty files are left out, since they have no byte to change.
            foreach (var file in data.Files().Select(file => Path.Combine(data.Folder, file))
                .Where(static file => new FileInfo(file).Length > 0))
            {
                var bytes = File.ReadAllBytes(file);
                // The mask has one bit set, from 1 to 128, and XOR always changes the byte: 0x41
                // with mask 4 becomes 0x45.
                bytes[random.Next(bytes.Length)] ^= (byte)(1 << random.Next(8));
                File.WriteAllBytes(file, bytes);
            }
            Assert.Equal(made, FindAfterRestart(data.Folder));
        });
    }

    [Fact]
    public void Truncated_photos_lose_no_items_or_characters()
    {
        using var data = new TemporaryData();
        var made = MakeAll(data.Folder);
        var photos = data.Files().Where(static file => file.EndsWith(".png", StringComparison.Ordinal)).ToList();
        foreach (var photo in photos)
        {
            using var file = File.OpenWrite(Path.Combine(data.Folder, photo));
            file.SetLength(file.Length / 2);
        }

        // Without any photo, the loop above would have tested nothing.
        Assert.NotEmpty(photos);
        Assert.Equal(made, FindAfterRestart(data.Folder));
    }

    /// <summary>
    /// Without the drive, the game builds the place anew and the player makes more in it. The drive may return at any moment.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(300)]
    public void Disconnecting_the_drive_during_play_loses_no_items_saved_before(int frames)
    {
        using var data = new TemporaryData();
        var made = MakeAll(data.Folder);
        // Begin doesn't wait for the room as Open does, so the folder can vanish while the room is
        // still loading.
        using (var room = Begin(data.Folder))
        {
            var movedFolder = $"{data.Folder}_pulled_out";
            Directory.Move(data.Folder, movedFolder);
            for (var frame = 0; frame < frames; frame++) room.RunFrame();
            // The game must not have created the folder anew; Directory.Move also needs a target
            // that doesn't exist.
            Assert.False(Directory.Exists(data.Folder));
            Directory.Move(movedFolder, data.Folder);
            room.WaitForRoom();
            room.Play("expect visible Notice/Dialog/Sheet, tap Notice/Dialog/Sheet/Panel/Yes, wait 1");
            // What is made here is absent from the list made before, so the last check also
            // demands that it isn't kept.
            MakeAll(room);
        }
        Assert.Equal(made, FindAfterRestart(data.Folder));
    }

    private static List<string> MakeAll(string data)
    {
        using var room = Open(data);
        return MakeAll(room);
    }

    /// <summary>
    /// Makes a photographed friend, a dressed one, a toy and a photo of the place, and returns what the place contains afterwards.
    /// </summary>
    private static List<string> MakeAll(Playroom room)
    {
        room.Play("tap Seats/Camera, wait 0.3, tap Finder, wait 1");
        room.Play("""
            tap Everybody, wait 1, tap PeoplePage/Panel/New, wait 0.7, tap CellPreset_Girl, wait 1
            tap DressingRoom/Room/Sheet/Done, wait 0.5, tap Submit, wait 2
            """);
        PhotoStudio.Photograph(V3B.Preset.Toy);
        ToyMaking.Make(Picture.FromPixels(60, 60, [.. Enumerable.Repeat(new Pixel(200, 40, 40, 255), 3600)]), "Robot");
        room.Run(2);
        room.Quit();
        // The scene is read after Quit, but before the caller disposes of the room.
        return FindAll();
    }

    private static List<string> FindAfterRestart(string data)
    {
        using var room = Open(data);
        room.Run(1);
        var found = FindAll();
        Assert.Empty(room.Problems);
        room.Quit();
        return found;
    }

    private static Playroom Open(string data)
    {
        var room = Begin(data);
        room.WaitForRoom();
        return room;
    }

    private static Playroom Begin(string data) => new(new GameOptions
    {
        Scene = "Serialized_Theme_Meadow", ContentFolders = [Playroom.GameContent], DataFolder = data
    });

    /// <summary>
    /// Items and characters are sorted separately, so their order in the scene doesn't matter.
    /// </summary>
    private static List<string> FindAll() =>
    [
        .. RandomPlayTests.GetItemIds().Order(), .. Scenes.All<Character>().Select(static person => person.GetName()).Order()
    ];
}
