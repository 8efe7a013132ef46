/*
 * Makes people, a photo and a toy, notes what the world then holds, and restarts the game
 * repeatedly on the same data folder after flipping one bit in each file that is not empty.
 * FindAll supplies the lists compared before and after. The rounds share the folder, so a later
 * round damages what the one before it left when it quit.
 */
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Engine.Tests.Storage;
using Game.Characters;
using Game.Diy.People;
using Game.Tests.Behaviours;
using Game.Tests.Diy;

namespace Game.Tests.Childhood;

public sealed class WrongBitTests
{
    /// <summary>A friend from photos and a dressed one, a toy, a photo of them all, and how the place was left.</summary>
    [Fact]
    public void One_wrong_bit_in_each_file_takes_nothing_from_a_child()
    {
        using var data = new TemporaryData();
        var options = new GameOptions { Scene = "Serialized_Theme_Meadow", ContentFolders = [Playroom.GameContent], DataFolder = data.Folder };
        List<string> made;
        using (var room = new Playroom(options))
        {
            room.WaitForRoom();
            room.Play("tap Seats/Camera, wait 0.3, tap Finder, wait 1");
            room.Play("tap Everybody, wait 1, tap PeoplePage/Panel/New, wait 0.7, tap CellPreset_Girl, wait 1, tap DressingRoom/Room/Sheet/Done, wait 0.5, tap Submit, wait 2");
            PhotoStudio.Photograph(V3B.Preset.Toy);
            ToyMaking.Make(Picture.FromPixels(60, 60, [.. Enumerable.Repeat(new Pixel(200, 40, 40, 255), 3600)]), "Robot");
            room.Run(2);
            room.Quit();
            made = FindAll();
        }
        Luck.Play(few: 2, many: 100, seed =>
        {
            var dice = new Random(seed);
            // An empty file has no bit to flip: Next(0) returns 0, and bytes[0] would throw.
            foreach (var file in data.Files().Select(file => Path.Combine(data.Folder, file)).Where(static file => new FileInfo(file).Length > 0))
            {
                var bytes = File.ReadAllBytes(file);
                // Shifting 1 by 0 to 7 sets a single bit, and XOR inverts just that one: with a
                // shift of 3, 0x41 becomes 0x49.
                bytes[dice.Next(bytes.Length)] ^= (byte)(1 << dice.Next(8));
                File.WriteAllBytes(file, bytes);
            }
            using var room = new Playroom(options);
            room.WaitForRoom();
            room.Run(1);
            Assert.Equal(made, FindAll());
            Assert.Empty(room.Complaints);
            room.Quit();
        });
    }

    /// <summary>
    /// Both parts are sorted because Assert.Equal compares the lists position by position, and the
    /// order after loading is not what is tested.
    /// </summary>
    private static List<string> FindAll() => [.. RandomPlayTests.Numbers().Order(), .. Scenes.All<Character>().Select(static person => person.GetName()).Order()];
}
