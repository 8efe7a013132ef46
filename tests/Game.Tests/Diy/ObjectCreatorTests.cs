/*
 * Tests toys and tables made from pictures: their sizes, their ids, the surfaces on which items
 * stand, and what is left of them after a restart. Each test waits for the room, makes objects
 * through ToyMaking and then reads their boxes, surfaces or saved files. Tests that change files
 * quit the game first and restart it afterwards, so that the changed files are what it loads. Many
 * pictures are blank arrays, since only their width and height matter there.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.Diy.Imaging;
using Game.Picker;
using Game.Tests.Behaviours;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Diy;

public sealed class ObjectCreatorTests : IDisposable
{
    /// <summary>
    /// Each test gets its own room, which Dispose closes even if the test fails.
    /// </summary>
    private readonly Playroom room = new("Serialized_DIY_House_EmptyHouse", Playroom.GameContent);

    public void Dispose() => room.Dispose();

    /// <summary>
    /// The large picture of a toy is written before the small one, so these are all states that a killed game can leave.
    /// </summary>
    [Theory]
    [InlineData(true, true, 1)]
    [InlineData(true, false, 1)]
    [InlineData(false, true, 0)] // killed while the toy was being deleted
    public void A_toy_is_restored_after_a_restart_only_if_its_large_picture_exists(bool hasPicture, bool hasDisplay, int expected)
    {
        room.WaitForRoom();
        var sheet = PhotoStudio.Read("teddy.png");
        ImageProcessor.RemoveBG(sheet, 0.25f);
        ImageProcessor.AutoCrop(sheet);
        // The name includes the id after a '#', which makes it possible to find this very toy
        // after the restart.
        var name = ToyMaking.Make(sheet.ToPicture(), "Toy1").Name;
        room.Run(3);
        Assert.True(Assert.Single(FindToys(name)).Get<Draggable>()!.CanBePickedUp);
        Assert.NotNull(ObjectPicker.ObjectInstance!.GetOwnButton(name));
        room.Quit();
        // Names with _display_ are small pictures, the others large ones. In the case (false,
        // true) only the large picture is deleted, so no toy may come back.
        foreach (var file in Directory.GetFiles(DataFolder.Resolve("SavedPictures")))
            if (!(file.Contains("_display_") ? hasDisplay : hasPicture)) File.Delete(file);

        room.Restart();
        room.Run(1);
        Assert.Equal(expected, FindToys(name).Count);
        // The picker must agree with the room: it has a button exactly if the toy was restored.
        Assert.Equal(expected == 1, ObjectPicker.ObjectInstance!.GetOwnButton(name) is not null);
        if (expected == 1) Assert.Empty(room.Problems);
    }

    [Theory]
    [InlineData(200, 90)]
    [InlineData(300, 640)]
    public void A_toy_with_a_damaged_picture_file_is_restored_in_its_size_after_a_restart(int width, int height)
    {
        room.WaitForRoom();
        // Makes a varied picture from the pixel index: i = 100 gives red 10000 >> 8 = 39, green
        // 100 and blue 90.
        var pixels = Enumerable.Range(0, width * height)
            .Select(static i => new Pixel((byte)(i * i >> 8), (byte)i, 90)).ToArray();
        var name = ToyMaking.Make(Picture.FromPixels(width, height, pixels), "Toy1").Name;
        room.Run(3);
        // The size is noted while the picture is still intact, as it must be the same when the
        // picture can't be read properly.
        var size = Assert.Single(FindToys(name)).Get<Box>()!.Bounds.Size;
        room.Quit();
        var file = Directory.GetFiles(DataFolder.Resolve("SavedPictures")).Single(static file => !file.Contains("_display_"));
        var damaged = File.ReadAllBytes(file);
        // Flips one bit in the middle. The file keeps its length and its beginning.
        damaged[damaged.Length / 2] ^= 4;
        File.WriteAllBytes(file, damaged);

        room.Restart();
        room.Run(1);
        Assert.Equal(size, Assert.Single(FindToys(name)).Get<Box>()!.Bounds.Size);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Toys_whose_names_differ_only_in_case_get_different_ids()
    {
        room.WaitForRoom();
        // The toys are made one after the other while Assert.Equal goes through the names, so the
        // second one meets the id of the first. Split drops the part after '#'.
        var names = ((string[])["Toy1", "toy1"]).Select(static name =>
            ToyMaking.Make(Picture.FromPixels(40, 40, new Pixel[1600]), name).Name.Split('#')[0]);
        Assert.Equal(["Toy1", "toy1-2"], names);
    }

    [Fact]
    public void A_narrow_toy_is_as_high_as_a_square_toy_and_a_flat_toy_twice_as_wide()
    {
        room.WaitForRoom();
        // The square toy is the measure: 20 by 640 must reach the same height, and 640 by 20 twice
        // the width.
        var ball = GetSize(60, 60);
        var standing = GetSize(20, 640);
        var lying = GetSize(640, 20);
        Assert.Equal(ball.Y, standing.Y, 0.01f);
        Assert.Equal(2 * ball.X, lying.X, 0.01f);

        static Vector2 GetSize(int width, int height) =>
            ToyMaking.Make(Picture.FromPixels(width, height, new Pixel[width * height]), "Toy").Get<Box>()!.Bounds.Size;
    }

    [Fact]
    public void A_toy_on_a_turned_photographed_table_keeps_its_shape_after_a_restart()
    {
        room.WaitForRoom();
        var table = ToyMaking.Make(Picture.FromPixels(400, 150, new Pixel[60_000]), "Desk", DiyObjectType.Table);
        // The table has to be confirmed in the placer before the test moves it.
        Scenes.First<StaticObjectPlacer>()!.Confirm();
        table.Position = new Vector3(8.5f, -3, 0);
        table.Angle = 25;
        var toy = ToyMaking.Make(Picture.FromPixels(40, 40, new Pixel[1600]), "Toy");
        room.Run(1.5);
        // The toy is dropped from one unit above the board, so that it lands there by itself.
        toy.Position = table.Child("Top")!.Position + Vector3.UnitY;
        toy.Get<Draggable>()!.Fall();
        room.Run(1.5);
        // The toy now hangs below the table in the scene tree, so the table's turn and scale
        // affect how its own scale is saved and restored.
        Assert.Equal(table, toy.Parent?.Parent);
        room.Restart();
        var size = Assert.Single(FindToys(toy.Name)).Object.Scale;
        // The picture is square, so unequal scales would mean that the toy was distorted.
        Assert.Equal(size.Y, size.X, 0.01f);
    }

    /// <summary>The second table is made from a photo that was taken with the camera held on its side.</summary>
    [Theory]
    [InlineData(60, 40, 0)]
    [InlineData(200, 400, 90)]
    public void Items_stand_on_top_of_a_table_made_from_a_small_or_turned_photo(int width, int height, int rotation)
    {
        room.WaitForRoom();
        var table = ToyMaking.Make(Picture.FromPixels(width, height, new Pixel[width * height]), "Desk", DiyObjectType.Table);
        PhotoShape.Rotate(table, rotation);
        // Bounds are read after the turn, so the board is compared with the picture as it now
        // stands.
        var (picture, board) = (table.Get<Box>()!.Bounds, table.Child("Top")!.Get<Box>()!.Bounds);
        Assert.Equal(picture.Max.Y, board.Center.Y, 0.15f);
        Assert.InRange(board.Size.X / picture.Size.X, 0.9f, 1);
    }

    [Fact]
    public void An_item_on_a_photographed_table_still_stands_on_it_after_the_table_is_turned_in_the_editor()
    {
        room.WaitForRoom();
        var table = ToyMaking.Make(Picture.FromPixels(300, 500, new Pixel[150_000]), "Desk", DiyObjectType.Table);
        var top = table.Child("Top")!.Get<Surface>()!;
        // The cup starts just above the board in the middle of the table and lands at once.
        var cup = room.Put("Cup", table.Position.X, top.GetTopEdge() + 0.2f).Get<Draggable>()!;
        Assert.Equal(top, cup.LandedSurface);
        PhotoShape.Rotate(table, 90);
        // No time passes after the turn, so the surface itself must still hold the cup.
        Assert.True(cup.IsInSurface(top));
    }

    /// <summary>Saved rooms have items on the table's front edge, 0.3 below the upper edge of the photo. They must not fall.</summary>
    [Fact]
    public void The_top_of_a_table_made_from_a_large_photo_reaches_as_low_as_in_earlier_versions()
    {
        room.WaitForRoom();
        var table = ToyMaking.Make(Picture.FromPixels(640, 480, new Pixel[307_200]), "Desk", DiyObjectType.Table);
        // The lower edge of the board must be 0.3 below the upper edge of the photo, or items
        // saved there would lose their hold.
        Assert.Equal(table.Get<Box>()!.Bounds.Max.Y - 0.3f, table.Child("Top")!.Get<Box>()!.Bounds.Min.Y, 0.01f);
    }

    /// <summary>
    /// Compares the whole name with its id, so toys with the same display name aren't mixed up.
    /// </summary>
    private static List<DIYObject> FindToys(string name) => Scenes.All<DIYObject>().FindAll(toy => toy.Name == name);
}
