/*
 * Drives a furnished scene in a simulated game and checks that walls, furniture, stickers and toys
 * look and behave the same after editing and after a reload. xUnit creates a new instance for each
 * test case, so the shared room field starts fresh each time, and the constructor waits for it
 * before the test body runs. Tests mostly send a script of taps, drags and waits to room.Play,
 * then query Scenes or compare what the wall picker would serialize. room.Restart() separates one
 * visit from the next, and scene objects are looked up again after it. The static helpers at the
 * end reduce a scene to names or numbers that can be compared.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.App.Touch;
using Game.Behaviours.Furniture;
using Game.Characters;
using Game.Diy.Imaging;
using Game.GalleryClient;
using Game.Picker;
using Game.Picker.Editing;
using Game.Tests.Behaviours;
using Game.Tests.Diy;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Tests.UserScenes;

/// <summary>Tests a place that the player furnishes, with some furniture in it.</summary>
public sealed class OwnPlaceTests : IDisposable
{
    /// <summary>
    /// The initializer runs before the constructor body, so the room exists by the time WaitForRoom
    /// is called.
    /// </summary>
    private readonly Playroom room = new("Serialized_DIY_Scene", Playroom.GetPath("../../walks/own-scene"), Playroom.GameContent);

    public OwnPlaceTests() => room.WaitForRoom();

    public void Dispose()
    {
        // Every test carries this extra condition: a problem recorded by the room fails it even
        // when its own assertions passed. The list is read before the room is disposed.
        Assert.Empty(room.Problems);
        room.Dispose();
    }

    [Fact]
    public void A_selected_wall_is_saved_when_the_panel_closes()
    {
        // A pattern has no shades.
        room.Play("tap Paint, wait 0.5, tap Pages/Dots, wait 0.2, drag WallPaints/Shade/Track to WallPaints/Shade/Light");
        // Dots is only being tried on at this point. The serialized skin is still the old one,
        // because a choice is stored when the panel closes and not at the tap.
        Assert.Equal("Flowers", GetWallSkin());
        room.Play("tap Panel/Close, wait 0.3");
        room.Restart();
        Assert.Equal("Dots", GetWallSkin());

        // Paint replaces the pattern.
        room.Play("tap Paint, wait 0.5, tap WallPaints/Blobs/ColorBlob[5], tap Panel/Close, wait 0.3");
        room.Restart();
        Assert.Equal("PlainWall", GetWallSkin());
        // Painting needs two things in the saved data: the plain skin that replaces the pattern,
        // and a colour entry for the wall. A missing map yields null here and fails the assertion.
        Assert.NotNull(Scenes.First<BGPicker>()!.Serialize().bgColorInHexMap?["Wall"]);
    }

    [Fact]
    public void Undo_restores_the_wall_from_before_the_panel_was_opened()
    {
        // Undo is expected to be absent until something has been chosen. Two choices follow, a
        // pattern and a paint, but one tap on Undo takes back both and hides the button again.
        room.Play("""
            tap Paint, wait 0.5, expect gone Undo, tap Pages/Dots
            tap WallPaints/Blobs/ColorBlob[5], tap Undo, expect gone Undo, tap Panel/Close
            wait 0.3
            """);
        Assert.Equal("Flowers", GetWallSkin());
    }

    /// <summary>
    /// Paint tried since the panel was opened returns when the pattern is taken off. Paint chosen before that has become white.
    /// </summary>
    [Fact]
    public void Removing_a_pattern_restores_only_paint_chosen_since_the_panel_opened()
    {
        // Tapping PlainWall takes the pattern off. The paint was tried in the same opening of the
        // panel, so it comes back with its colour instead of white.
        room.Play("tap Paint, wait 0.5, tap WallPaints/Blobs/ColorBlob[5], tap Pages/Dots, tap PlainWall, tap Panel/Close, wait 0.3");
        Assert.Equal(Color.Parse("#d5ebc0"), GetPaint());
        room.Restart();
        // The green wall now comes from the previous visit. Trying a pattern and undoing it within
        // this opening leaves the wall white, unlike the sequence above.
        room.Play("tap Paint, wait 0.5, tap Pages/Dots, tap Undo, tap Panel/Close, wait 0.3");
        Assert.Equal(Color.White, GetPaint());

        // Reads the colour from the data to be saved, not from the screen. Without a colour map
        // the result is null, which equals neither expected colour.
        static Color? GetPaint() => Scenes.First<BGPicker>()!.Serialize().bgColorMap?["Wall"];
    }

    [Fact]
    public void An_uploaded_scene_can_be_updated_after_its_wall_has_changed()
    {
        // The scene is called Castle, but the upload library knows it as diy_Castle. Both names
        // must match in this way, or the edit would not change the state of the uploaded entry.
        DIYSceneCoordinator.SetCurrentDIYSceneName("Castle", isDiyHouse: false);
        UploadedObjectLibrary.AddToLibrary("diy_Castle", "42", null, isScene: true);
        room.Play("tap Paint, wait 0.5, tap Panel/Close, wait 0.3");
        Assert.Equal("uploaded", UploadedObjectLibrary.GetState("diy_Castle", isScene: true)); // the player has chosen nothing new
        room.Play("tap Paint, wait 0.5, tap Pages/Dots, tap Panel/Close, wait 0.3");
        // Only a real choice moves the state from "uploaded" to "update". Opening and closing the
        // panel, as above, must leave it alone.
        Assert.Equal("update", UploadedObjectLibrary.GetState("diy_Castle", isScene: true));
    }

    [Fact]
    public void A_wall_selected_before_a_cancelled_photo_can_be_undone_and_counts_as_a_change()
    {
        DIYSceneCoordinator.SetCurrentDIYSceneName("Castle", isDiyHouse: false);
        UploadedObjectLibrary.AddToLibrary("diy_Castle", "42", null, isScene: true);
        // Photograph leads away from the panel and Escape returns to it. The visible Undo shows
        // that the pattern chosen before the detour is still known as a change, and closing the
        // panel must then record it.
        room.Play("""
            tap Paint, wait 0.5, tap Pages/Dots, tap Photograph, wait 0.8, key Escape, wait 0.8
            expect visible Undo, tap Panel/Close, wait 0.3
            """);
        Assert.Equal("update", UploadedObjectLibrary.GetState("diy_Castle", isScene: true));
    }

    [Fact]
    public void A_photo_of_a_wall_is_kept_if_the_game_ends_while_it_is_being_named()
    {
        // The studio is entered and given its camera picture before the script starts, because the
        // shutter in the script needs something to photograph.
        PhotoStudio.Enter(room);
        PhotoStudio.Show("Camera", "teddy.png");
        room.Play("tap Paint, wait 0.5, tap Photograph, wait 0.6, tap Shutter, wait 0.3, tap Cutting/Sheet/Paper/Done, wait 0.3");
        room.Play("expect visible NameOfLook/Sheet");
        // Restarting while the sheet for the name is still open takes the place of the game ending
        // there. The photo must have been stored before a name was confirmed.
        room.Restart();
        // Single fails on two entries as well as on none, so saving early must not leave a
        // duplicate.
        Assert.Single(DIYSerializer.FindNames(DiyObjectType.Background));
    }

    /// <summary>The player may leave without pressing the place button, and the process may be killed.</summary>
    [Fact]
    public void Furniture_counts_as_a_change_while_it_is_being_placed()
    {
        DIYSceneCoordinator.SetCurrentDIYSceneName("Castle", isDiyHouse: false);
        UploadedObjectLibrary.AddToLibrary("diy_Castle", "42", null, isScene: true);
        // The script ends with the drag and never taps the place button, so the state has to
        // change through the dragging alone.
        room.Play("tap Arrange, wait 0.2, tap SideTable, wait 0.3, drag at 0 -2 to 2 -2.2");
        Assert.Equal("update", UploadedObjectLibrary.GetState("diy_Castle", isScene: true));
        // Leaves the scene with the table still selected, which is when the glow around it could
        // be left behind.
        room.Play("tap Interface/Home");
        Assert.Null(Scenes.Named("PlacingGlow")); // it would be in the picture for the album
    }

    /// <summary>Without a floor, the wall reaches down to the ground, and characters stand where they stood before.</summary>
    [Fact]
    public void A_scene_without_a_floor_has_a_higher_wall_until_the_floor_is_painted()
    {
        // The floors are behind the third kind of tab in this panel, and NoFloor has to be
        // scrolled into view before it can be tapped.
        room.Play("""
            expect gone WithoutFloor, tap Paint, wait 0.5, tap WallsAndFloors/Panel/Tabs/SideTab[2]
            wait 0.3, scroll NoFloor, tap Pages/NoFloor, tap Panel/Close, wait 0.3
            """);
        room.Restart();
        // The cup is dropped at a height of -3.5 and must still land on Floor, so the surface
        // keeps working although no floor is shown.
        room.Play("expect visible WithoutFloor/HighWall, drag Cup to -3 -3.5, wait 1, expect Cup on Floor");
        // Paint needs a floor.
        room.Play("""
            tap Paint, wait 0.5, tap WallsAndFloors/Panel/Tabs/SideTab[2], wait 0.3
            tap FloorPaints/Blobs/ColorBlob[3], expect gone WithoutFloor
            """);
    }

    /// <summary>The wallpaper may come from a pack that is missing today.</summary>
    [Fact]
    public void A_saved_wallpaper_stays_selected_while_its_pack_is_missing()
    {
        // Writes the unknown skin straight into the picker, since a missing wallpaper has no
        // sample to tap. Its name has to survive both saving and loading. If it were replaced by a
        // default, the choice would be lost when the pack returns.
        Scenes.First<BGPicker>()!.Deserialize(new DiyBgSaveData { bgReskinnerMap = new() { ["Wall"] = "MoonRocks" } });
        room.Restart();
        Assert.Equal("MoonRocks", GetWallSkin());
    }

    [Fact]
    public void The_newest_photographed_wall_is_listed_first_after_a_restart_too()
    {
        // The pixel array has to match the picture's size: 40 times 40 is 1600.
        var photo = Picture.FromPixels(40, 40, new Pixel[1600]).EncodePng();
        Directory.CreateDirectory(DataFolder.Resolve("SavedPictures"));
        // The age of each wall is part of its file name, as a year followed by the same digits for
        // all three. Newest first therefore means Apple (2026), Mango (2025), Zebra (2024).
        foreach (var (name, year) in (ReadOnlySpan<(string, int)>)[("Zebra", 2024), ("Apple", 2026), ("Mango", 2025)])
            File.WriteAllBytes(DataFolder.Resolve($"SavedPictures/Background_{name}_{year}0101000000.png"), photo);
        room.Restart();
        var walls = Scenes.First<BGPicker>()!.sectionToButtonsMap["Wall"].Select(static sample => sample.skin.Name);
        // Intersect keeps the order of the sequence it is called on, so this compares the picker's
        // order and ignores the walls that came with the game. The order of the names in the
        // argument has no effect.
        Assert.Equal(["Apple", "Mango", "Zebra"], walls.Intersect(["Zebra", "Apple", "Mango"]));
    }

    [Fact]
    public void A_cup_keeps_its_size_and_angle_when_the_table_below_is_scaled_and_turned()
    {
        // This is the scale in the world, not relative to a parent. A cup attached to a table of
        // scale 1.5 needs a local scale of its own size divided by 1.5 to keep it.
        var size = Scenes.Named("Cup")!.Scale;
        room.Play("tap Arrange, wait 0.2, tap SideTable, wait 0.3, pinch 1.5, turn 20, tap Placing/Panel/Place, wait 0.3");
        // The first pass checks the scene right after editing, the second after it was saved and
        // loaded. Both objects are looked up inside the loop because the restart at its end
        // replaces them.
        for (var visit = 0; visit < 2; visit++)
        {
            var cup = Scenes.Named("Cup")!;
            var table = Scenes.Named("SideTable")!;
            Assert.Equal(1.5f, table.LocalScale.Y, 0.01f);
            Assert.Equal(20, table.Angle, 0.1f);
            Assert.Equal(GetBottom(table), table.Get<Base>()!.GetBottomEdgeCoordinate, 0.01f); // determines what is drawn in front
            // IsBelow refers to the hierarchy of objects, not to height: the cup stands on top of
            // the table and is attached below it. This is why the table's scale and angle could
            // reach the cup at all.
            Assert.True(cup.IsBelow(table));
            Assert.Equal(size.X, cup.Scale.X, 0.01f);
            Assert.Equal(0, cup.Angle, 0.1f);
            room.Restart();
        }
    }

    [Fact]
    public void A_backpack_stands_on_a_table_that_was_enlarged_below_it()
    {
        var backpack = room.Put("Backpack", -3, -4).Get<Draggable>()!;
        // The backpack is dropped above the table and lands on it. The table then grows by half,
        // which lifts its top, so the backpack has to be lifted too or it would be left inside the
        // table.
        room.Play("""
            drag Backpack to 0 1, wait 1, tap Arrange, wait 0.2
            tap SideTable, wait 0.3, pinch 1.5, tap Placing/Panel/Place, wait 0.3
            """);
        Assert.Equal("Top", backpack.LandedSurface?.Name);
        // Naming the right surface is not enough. The backpack must also be positioned within it
        // after the table has changed.
        Assert.True(backpack.IsInSurface(backpack.LandedSurface));
    }

    [Fact]
    public void A_cup_keeps_its_size_on_a_table_that_was_deleted_restored_and_scaled()
    {
        var size = Scenes.Named("Cup")!.Scale;
        room.Play("""
            tap Arrange, wait 0.2, tap SideTable, wait 0.3, tap Placing/Panel/Delete, wait 0.3, tap MoonSticker
            wait 0.3, tap Placing/Panel/Reset, wait 1, tap Placing/Panel/Place, wait 0.3
            """);
        // The cup is dropped on the table again after the restoration, and only then is the table
        // scaled. This tests the connection to the restored piece.
        room.Play("""
            drag Cup to 0 0, wait 1, expect Cup on SideTable, tap Arrange, wait 0.2
            tap SideTable, wait 0.3, pinch 1.5, tap Placing/Panel/Place, wait 0.3
            """);
        // Makes sure that the pinch reached the table. Without this, the check of the cup would
        // also pass if nothing had been scaled.
        Assert.Equal(1.5f, Scenes.Named("SideTable")!.LocalScale.Y, 0.01f);
        Assert.Equal(size.X, Scenes.Named("Cup")!.Scale.X, 0.01f);
    }

    [Fact]
    public void Furniture_cannot_be_placed_below_the_lower_edge_of_the_world()
    {
        room.Play("tap Arrange, wait 0.2, tap SideTable, wait 0.3, drag at 0 -2 to 0 -4.9, wait 0.2, tap Placing/Panel/Place, wait 0.3");
        // The finger goes down to -4.9, but the table is held with its lower edge on the world's
        // lower bound. The limit applies to the edge of the piece, not to its origin.
        Assert.Equal(World.MinBounds.Y, GetBottom(Scenes.Named("SideTable")!), 0.01f);
    }

    /// <summary>The origin of drawn furniture is at its lower edge, which is outside the scene here. So is the robot on the shelf.</summary>
    [Theory]
    [InlineData(180, 0, 8)]
    [InlineData(60, 20, 0)]
    [InlineData(60, -20, 0)]
    public void Turned_furniture_at_the_edge_of_the_scene_is_still_there_at_the_next_visit(float angle, float x, float y)
    {
        room.Play($"tap Arrange, wait 0.2, tap CubeShelf, wait 0.3, turn {angle}");
        // Moves the piece through its drag component, so that positions outside the view can be
        // reached without a finger there.
        Scenes.Named("CubeShelf")!.Get<DragTranslate>()!.MoveTo(new Vector2(x, y));
        room.Play("tap Placing/Panel/Place, wait 0.3");
        // Both positions are taken after placing, when any limits have been applied. Flat leaves
        // out the depth.
        var position = Scenes.Named("CubeShelf")!.Position.Flat();
        var toyPosition = Scenes.Named("Robot")!.Position.Flat();
        room.Restart();
        // Compared exactly and before any time passes, so a shelf that is loaded elsewhere and
        // slides back is noticed.
        Assert.Equal(position, Scenes.Named("CubeShelf")!.Position.Flat());
        // A robot that lost its shelf would still be at the right place in the first moment. After
        // a second and a half it would have fallen.
        room.Run(1.5); // the robot would have to fall first
        Assert.Equal(0, Vector2.Distance(toyPosition, Scenes.Named("Robot")!.Position.Flat()), 0.01f);
    }

    /// <summary>The character stands on the outer part of a turned shelf that is partly outside the scene.</summary>
    [Fact]
    public void A_character_on_furniture_that_reaches_beyond_the_edge_is_still_there_at_the_next_visit()
    {
        room.Play("tap Arrange, wait 0.2, tap CubeShelf, wait 0.3, turn 60, tap Placing/Panel/Place, wait 0.3");
        var mia = Scenes.Named("Mia")!;
        room.Drag(mia, new Vector2(2, 1.6f));
        room.Run(1.5);
        // Confirms that Mia landed on the shelf and not beside it, since otherwise she would not
        // travel with it below. Her path and position are shown if this fails.
        Assert.True(mia.IsBelow(Scenes.Named("CubeShelf")!), $"{mia.Path} {mia.Position}");
        room.Play("tap Arrange, wait 0.2, tap CubeShelf, wait 0.3");
        // The target is far outside the scene on the left. The shelf stops at the limit and takes
        // Mia along, so her position is read only after placing.
        Scenes.Named("CubeShelf")!.Get<DragTranslate>()!.MoveTo(new Vector2(-20, 0));
        room.Play("tap Placing/Panel/Place, wait 0.3");
        var position = mia.Position.Flat();
        room.Restart();
        room.Run(1.5);
        Assert.Equal(0, Vector2.Distance(position, Scenes.Named("Mia")!.Position.Flat()), 0.01f);
    }

    /// <summary>Turned furniture has its origin beside its centre, and is scaled from there.</summary>
    [Fact]
    public void Turned_furniture_at_the_edge_of_the_scene_stays_in_it_when_it_is_made_smaller()
    {
        // The shelf is enlarged before it is pushed to the edge and made smaller there. Scaling
        // around an origin beside the centre shifts the centre, so the limit has to be applied
        // again after the second pinch.
        room.Play("tap Arrange, wait 0.2, tap CubeShelf, wait 0.3, turn -90, pinch 2.5");
        Scenes.Named("CubeShelf")!.Get<DragTranslate>()!.MoveTo(new Vector2(-20, 0));
        room.Play("pinch 0.2, tap Placing/Panel/Place, wait 0.3");
        // The furniture may reach beyond the scene, but the centre of its box may not. Here it
        // must lie exactly on the left bound.
        Assert.Equal(World.MinBounds.X, Scenes.Named("CubeShelf")!.Get<Box>()!.Center.X, 0.01f);
    }

    /// <summary>There is no room left for the teddy where it is dropped, so it moves sideways.</summary>
    [Fact]
    public void Toys_beside_others_on_a_turned_table_are_still_there_at_the_next_visit()
    {
        string[] toys = ["Ball", "Duck", "Teddy"];
        room.Play("tap Arrange, wait 0.2, tap SideTable, wait 0.3, turn 20, tap Placing/Panel/Place, wait 0.3");
        // All toys are dropped at the same point, one after the other has settled, so the later
        // ones find it occupied and have to move aside on the slope.
        foreach (var toy in toys)
        {
            room.Put(toy, -4, -4);
            room.Play($"drag {toy} to 0 0, wait 1.5, expect {toy} on SideTable");
        }
        room.Restart();
        foreach (var toy in toys) room.Play($"expect {toy} on SideTable");
    }

    /// <summary>
    /// The first argument is not used by the test body. It only appears in the name of the test
    /// case and says what is special about that row.
    /// </summary>
    [Theory]
    [InlineData("is too long for the place, and moves up the slope", "CubeShelf", "RideOnCar", "5.3 2")]
    [InlineData("has to make room for a teddy in the bed", "BunkBed", "Apple", "-6.8 2")]
    public void A_toy_on_turned_furniture_is_still_there_at_the_next_visit(string _, string furniture, string toy, string place)
    {
        // The teddy is put into the bed in both rows, but only matters in the second, where the
        // apple is dropped into the same bed.
        room.Put("Teddy", 3, -4);
        room.Put(toy, -4, -4);
        room.Play($"""
            drag Teddy to BunkBed/LowerPillow, wait 1, tap Arrange, wait 0.2, tap {furniture}, wait 0.3
            turn -30, tap Placing/Panel/Place, wait 0.3, drag {toy} to {place}, wait 1.5, expect {toy} on {furniture}
            """);
        // The height is recorded after the toy has settled on the slope. Checking only that it is
        // still on the furniture would miss a toy that was loaded at another spot of it.
        var height = Scenes.Named(toy)!.Position.Y;
        room.Restart();
        room.Play($"expect {toy} on {furniture}");
        Assert.Equal(height, Scenes.Named(toy)!.Position.Y, 0.01f);
    }

    /// <summary>
    /// Older versions let furniture sink below the view. It has to rise with all items on it, even those below the view.
    /// </summary>
    [Theory]
    [InlineData("SideTable", "Cup", 0.8f)]
    [InlineData("SideTable", "Cup", 2f)]
    [InlineData("CubeShelf", "Robot", 1.5f)]
    public void Furniture_saved_below_the_view_is_raised_together_with_its_items(string furniture, string itemName, float depth)
    {
        var piece = Scenes.Named(furniture)!;
        // Keeps the item's offset from its furniture. The absolute heights change when the piece
        // is raised, but this offset must not.
        var position = (Scenes.Named(itemName)!.Position - piece.Position).Flat();
        // Shifts the piece until its lower edge is depth below the world's. For example, with a
        // world edge at -5, a bottom at -4 and a depth of 0.8, the shift is -1.8 and the bottom
        // ends at -5.8. Setting the position directly avoids the limit that applies to dragging.
        piece.Position += new Vector3(0, World.MinBounds.Y - GetBottom(piece) - depth, 0);
        room.Restart();
        piece = Scenes.Named(furniture)!;
        var item = Scenes.Named(itemName)!;
        // The piece is raised just as far as needed: its lower edge rests on the bound, not above
        // it.
        Assert.Equal(World.MinBounds.Y, GetBottom(piece), 0.01f);
        Assert.True(item.IsBelow(piece));
        Assert.True(
            Vector2.Distance(position, (item.Position - piece.Position).Flat()) < 0.01f,
            $"The item has moved from {position} to {item.Position - piece.Position}");
        room.Play($"expect visible {itemName}");
    }

    [Fact]
    public void With_grass_as_the_floor_the_wall_picker_lists_skies_first()
    {
        var walls = Scenes.First<BGPicker>()!.sectionToButtonsMap[BGPicker.WALL_SECTION];
        // ToList copies the names now. Select alone is evaluated late, so the last assertion would
        // compare the current order with itself. The variable walls, in contrast, has to show the
        // picker's later changes.
        var before = walls.Select(static sample => sample.skin.Name).ToList();
        room.Play("""
            tap Paint, wait 0.5, tap WallsAndFloors/Panel/Tabs/SideTab[2], wait 0.3, scroll Grass
            tap Pages/Grass, tap Panel/Close, wait 0.3, tap Paint, wait 0.5
            """);
        Assert.Equal(["Meadow", "Seaside", "SnowyHills", "PlainWall"], walls.Take(4).Select(static sample => sample.skin.Name));
        // Going back to an ordinary floor must restore the whole former order, not just move the
        // skies away from the front.
        room.Play("scroll Planks, tap Pages/Planks, tap Panel/Close, wait 0.3, tap Paint, wait 0.5");
        Assert.Equal(before, walls.Select(static sample => sample.skin.Name));
    }

    [Fact]
    public void Furniture_stays_where_it_was_dragged_when_the_catalogue_is_opened()
    {
        room.Play("""
            tap Arrange, wait 0.2, tap SideTable, wait 0.3, drag at 0 -2 to 2 -2.2
            tap Placing/Panel/More, wait 0.8, expect visible ThingCatalogue/Panel
            """);
        // The table starts at 0 -2.7. The finger moves by 2 and -0.2, which gives 2 -2.9. Opening
        // and leaving the catalogue must not put it back.
        room.Play("key Escape, wait 0.5, expect visible Interface/Things, expect SideTable at 2 -2.9");
    }

    /// <summary>Only the button makes the current arrangement final. Until then everything can be reset.</summary>
    [Fact]
    public void Furniture_can_still_be_reset_after_content_has_ended_the_editing()
    {
        room.Play("tap Arrange, wait 0.2, tap SideTable, wait 0.3, drag at 0 -2 to 2 -2.2");
        // Ends the editing from code instead of through the place button. The panel closes and the
        // table stays where it was dragged, but the state to reset to must be kept.
        Scenes.First<StaticObjectPlacer>()!.ConfirmEditing();
        room.Play("wait 0.3, expect gone Placing/Panel, expect SideTable at 2 -2.9");
        Scenes.First<StaticObjectPlacer>()!.ResetScene();
        // The table returns to where it stood before the drag, although no piece was selected any
        // more.
        room.Play("expect SideTable at 0 -2.7");
    }

    [Fact]
    public void The_sticker_touched_last_lies_on_top()
    {
        // The moon is touched first and the sun second, so both rise above the rocket and the sun
        // ends on top. The order is checked again after a restart because it has to be saved too.
        room.Play("tap Arrange, wait 0.2, tap MoonSticker, wait 0.2, tap SunSticker, wait 0.2, tap Placing/Panel/Place, wait 0.3");
        Assert.Equal(["RocketSticker", "MoonSticker", "SunSticker"], GetStickers());
        room.Restart();
        Assert.Equal(["RocketSticker", "MoonSticker", "SunSticker"], GetStickers());
    }

    [Fact]
    public void A_reset_restores_the_order_of_stickers()
    {
        var before = GetStickers();
        // Selecting the sun alone already changes its depth, without any drag. The reset has to
        // take that back as well.
        room.Play("""
            tap Arrange, wait 0.2, tap SunSticker, wait 0.2, tap Placing/Panel/Reset, wait 0.2
            tap Placing/Panel/Place, wait 0.3
            """);
        Assert.Equal(before, GetStickers());
    }

    /// <summary>Older versions saved the depth of these stickers only.</summary>
    [Fact]
    public void Stickers_that_were_touched_in_an_older_version_lie_on_top()
    {
        // The flag and the depth are set by hand to imitate such a saved scene. After loading, the
        // sun must be in front of the two stickers that were left untouched.
        var sun = Scenes.Named("SunSticker")!.Get<DIYStaticObject>()!;
        (sun.IsInGame, sun.ZPosition) = (false, 6);
        room.Restart();
        Assert.Equal(["MoonSticker", "RocketSticker", "SunSticker"], GetStickers());
    }

    /// <summary>Small children tap slowly and never hold quite still. The second finger of a pinch must not count as a tap.</summary>
    [Fact]
    public void A_slow_tap_selects_furniture_and_a_pinch_keeps_the_selection()
    {
        // The finger rests for 0.2 seconds and drifts by 3 and 2 pixels before it is lifted. This
        // must still count as a tap and not as a drag.
        room.Play("""
            tap Arrange, wait 0.2, press screen 640 504, wait 0.2, move screen 643 502
            release, wait 0.3, expect visible Placing/Panel/Delete
            """);
        // This finger also moves only 3 and 2 pixels, so by distance alone its release would look
        // like a tap. The pinch in between must prevent that, or the selection could be lost.
        room.Play("press screen 1100 150, pinch 1.2, move screen 1103 152, release, wait 0.3, expect visible Placing/Panel/Delete");
    }

    [Fact]
    public void Furniture_follows_its_finger_after_another_finger_has_tapped()
    {
        room.Play("tap Arrange, wait 0.2, tap SideTable, wait 0.3");
        // The drag is given in pixels, so a point on the table is converted to the screen first.
        var start = Camera.Main!.WorldToScreen(new Vector2(0, -2));
        room.DragAfterOtherFingerTaps(start, start - new Vector2(200, 0));
        // The table starts at 0 and must clearly have moved to the left. The range is wide because
        // the distance was given in pixels, not in units of the world.
        Assert.InRange(Scenes.Named("SideTable")!.Position.X, -4, -1);
    }

    /// <summary>The piece hangs beside the catalogue's button, or at the edge of the view.</summary>
    [Theory]
    [InlineData("5.2 3.4")]
    [InlineData("8.5 0")]
    public void A_sticker_can_be_turned_beside_a_button_and_at_the_edge_of_the_view(string place)
    {
        room.Play($"""
            tap Arrange, wait 0.2, tap MoonSticker, wait 0.2
            drag MoonSticker to {place}, wait 0.2
            drag Placing/Panel/Frame/Turn to 0 -1
            """);
        // Any turn will do. The point is that the handle can be grasped at these places, not which
        // angle results.
        Assert.NotEqual(0, Scenes.Named("MoonSticker")!.LocalAngle);
    }

    /// <summary>In the lower right corner, the buttons for copying and deleting are in front of both corners of the frame.</summary>
    [Fact]
    public void Furniture_behind_the_buttons_can_still_be_scaled()
    {
        room.Play("tap Arrange, wait 0.2, tap SideTable, wait 0.3");
        var table = Scenes.Named("SideTable")!;
        table.Get<DragTranslate>()!.MoveTo(new Vector2(6.2f, -4.7f));
        room.Play("wait 0.3, press Placing/Panel/Frame/Size, move screen 800 300, release, wait 0.3, expect visible SideTable");
        // Requires clear growth rather than an exact size, which would depend on where the handle
        // happened to be.
        Assert.True(table.LocalScale.Y > 1.2f);
    }

    /// <summary>Packs also list stickers that came with the game.</summary>
    [Fact]
    public void A_sticker_can_still_be_turned_after_a_pack_that_lists_it_was_downloaded()
    {
        // Registers a list as downloaded although its stickers may be known already. The moon
        // sticker must keep its abilities after that.
        DIYObjectLibrary.Instance!.AddPremadeObjects(Assets.Get<PreMadeDiyObjectsList>("Furnishing"), isDownloaded: true);
        room.Play("tap Arrange, wait 0.2, tap MoonSticker, wait 0.2, turn 30");
        Assert.Equal(30, Scenes.Named("MoonSticker")!.Angle, 1f);
    }

    [Fact]
    public void A_reset_removes_a_new_table_but_not_the_cup_on_top()
    {
        // SideTable[2] is the copy, the second object of that name. It is dragged away from the
        // first, and the tap at 7 3 is made away from both tables before the cup is moved.
        room.Play("""
            tap Arrange, wait 0.2, tap SideTable, wait 0.3, tap Duplicate, wait 0.3
            drag SideTable[2] to -3 -2.7, tap at 7 3, wait 0.3
            """);
        room.Play("drag Cup to -3 -1.7, wait 1, expect Cup on SideTable[2]");
        // The cup now belongs to the copy that the reset removes. It must be detached first, or it
        // would vanish together with the table.
        room.Play("tap MoonSticker, wait 0.3, tap Placing/Panel/Reset, wait 1, expect gone SideTable[2], expect visible Cup");
    }

    [Fact]
    public void Deleting_a_toy_frees_its_snap_point_on_the_bed()
    {
        room.Put("Teddy", -3, -4);
        room.Play("drag Teddy to BunkBed/LowerPillow, wait 1.5");
        // Despite its name, this is the snap point that holds the teddy, not the bed. It has to be
        // found before the deletion, because afterwards the teddy can no longer lead to it.
        var bed = Scenes.All<SnapPoint>().Single(static point => point.CurrentSnappables.Any(static held => held.Name == "Teddy"));
        room.Play("tap Arrange, wait 0.2");
        Scenes.First<StaticObjectPlacer>()!.ShowIntermediateSceneFor(Scenes.Named("Teddy")!, isNew: false);
        room.Play("wait 0.3, tap Placing/Panel/Delete, wait 0.3, tap Placing/Panel/Place, wait 0.3");
        Assert.Empty(bed.CurrentSnappables);
    }

    [Fact]
    public void A_toy_that_was_deleted_in_a_basket_does_not_return_at_the_next_visit()
    {
        room.Put("PicnicBasket", -3, -4);
        room.Put("Apple", 3, -4);
        room.Play("""
            drag Apple to PicnicBasket/Main/Inside, wait 1.5, expect Apple on PicnicBasket, tap Arrange, wait 0.2, tap Apple, wait 0.3
            tap Placing/Panel/Delete, wait 0.3, tap Placing/Panel/Place, wait 0.3
            """);
        // The basket is saved with its contents, so the deleted apple must have been taken out of
        // them too, or loading the basket would bring it back.
        room.Restart();
        Assert.Null(Scenes.Named("Apple"));
    }

    [Fact]
    public void A_toy_reacts_to_taps_after_the_bed_that_it_lay_in_was_deleted()
    {
        var taps = 0;
        // The counter is tied to this very teddy, so the test also requires that the same object
        // outlives the bed and is not replaced.
        room.Put("Teddy", -3, -4).Get<Tappable>()!.OnTapEvent += () => taps++;
        // The second of waiting after placing gives the teddy time to fall to the ground before it
        // is tapped.
        room.Play("""
            drag Teddy to BunkBed/LowerPillow, wait 1.5, tap Arrange, wait 0.2, tap BunkBed, wait 0.3
            tap Placing/Panel/Delete, wait 0.3, tap Placing/Panel/Place, wait 1, tap Teddy
            """);
        Assert.Equal(1, taps);
    }

    [Fact]
    public void A_new_fridge_opens_and_shuts()
    {
        ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Furniture, "OwnFridge", false);
        room.Play("""
            wait 0.5, drag OwnFridge to 7 0, wait 0.3, tap Placing/Panel/Place, wait 0.5, tap OwnFridge/Main/Closed, wait 0.5
            expect visible OwnFridge/Opened, tap OwnFridge/Opened/Open, wait 0.5, expect gone OwnFridge/Opened
            """);
    }

    [Fact]
    public void A_swing_is_placed_together_with_its_tree()
    {
        // With false as the last argument, dragOnSpawn, the new piece does not start out held by a
        // finger.
        ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Furniture, "SwingTree", false);
        room.Play("wait 0.5, tap Placing/Panel/Place, wait 0.3, tap Arrange, wait 0.2, tap SwingTree/Swing, wait 0.3");
        // The tap hits the swing, but the tree as a whole has to be selected, since the swing must
        // not be moved without it.
        Assert.Equal("SwingTree", Scenes.First<StaticObjectPlacer>()!.CurrentObject?.Object.Name);
    }

    /// <summary>For one frame, the furniture would be in front of the character that sits on it.</summary>
    [Fact]
    public void Placed_furniture_is_drawn_at_its_own_depth_at_once()
    {
        room.Play("tap Arrange, wait 0.2, tap SideTable, wait 0.3");
        var table = Scenes.Named("SideTable")!;
        Assert.True(table.Get<SortingGroup>() is { Enabled: true });
        // Called directly, with no time running before the next check, so the group must be
        // switched off within the call and not in a later frame.
        Scenes.First<StaticObjectPlacer>()!.Confirm();
        // The pattern is also false when there is no group at all, so removing it is as good as
        // disabling it.
        Assert.False(table.Get<SortingGroup>() is { Enabled: true });
    }

    [Fact]
    public void A_swing_moves_with_the_branch_when_its_tree_is_shaken()
    {
        room.Put("SwingTree", 0, -3).Child("Crown")!.Get<Tappable>()!.Tap();
        room.Run(0.2);
        Assert.True(Scenes.Named("Swing")!.IsDisplaced);
    }

    [Theory]
    [InlineData("HeartRug")]
    [InlineData("RocketSticker")]
    public void A_carpet_on_the_floor_and_a_sticker_on_it_can_be_selected(string piece)
    {
        var sticker = Scenes.Named("RocketSticker")!;
        // Puts the sticker one unit to the right of the rug's centre and keeps its depth, so that
        // a tap on the centre can reach the rug and a tap on the sticker can reach the sticker.
        sticker.Position = new Vector3(Scenes.Named("HeartRug")!.Position.Flat() + Vector2.UnitX, sticker.Position.Z);
        room.Play($"tap Arrange, wait 0.2, tap {piece}, wait 0.3");
        Assert.Equal(piece, Scenes.First<StaticObjectPlacer>()!.CurrentObject?.Object.Name);
    }

    [Theory]
    [InlineData("Serialized_DIY_Scene")]
    [InlineData("Serialized_DIY_Picnic_Scene")] // the carpet is higher than the ground there
    public void A_new_carpet_lies_on_the_floor(string scene)
    {
        room.Play($"scene {scene}, wait 0.5");
        ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Furniture, "FlowerRug", false);
        room.Run(0.5);
        var carpet = Scenes.Named("FlowerRug")!.FindBelow<Box>()!.Bounds;
        // The upper limit means that the carpet's centre may not be above the floor's top edge.
        // For example, with a floor up to -2 and a carpet 1.2 high, its lower edge may be at -2.6
        // at most.
        Assert.InRange(carpet.Min.Y, World.MinBounds.Y, Scenes.First<Floor>()!.GetTopEdge() - carpet.Size.Y / 2);
    }

    [Fact]
    public void New_growth_charts_are_in_view_up_to_their_upper_edge()
    {
        // Several charts are created in a row because each one already hanging there can push the
        // next to another place, which must not be above the view.
        for (var chart = 0; chart < 5; chart++)
        {
            ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Furniture, "GrowthChart", false);
            room.Run(0.5);
            Assert.InRange(ObjectPicker.ObjectInstance.LastSpawnedItem!.Get<Box>()!.Bounds.Max.Y, 0, World.MaxBounds.Y);
        }
    }

    [Fact]
    public void A_new_sticker_appears_beside_furniture_that_would_hide_it()
    {
        var bed = Scenes.Named("BunkBed")!;
        // Puts the bed in the middle of the scene, where it would hide a sticker appearing there.
        // The check follows without any time passing, so the place must be chosen during the
        // spawning.
        bed.Position = bed.Position with { X = 0 };
        ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.StaticBG, "HeartSticker", dragOnSpawn: false);
        Assert.False(bed.Get<Box>()!.Contains(ObjectPicker.ObjectInstance.LastSpawnedItem!.FindBelow<Box>()!.Center));
    }

    [Fact]
    public void A_new_carpet_appears_beside_a_larger_one_that_would_hide_it()
    {
        ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Furniture, "PicnicBlanket", dragOnSpawn: false);
        // Kept in a variable because the second spawn replaces LastSpawnedItem.
        var blanket = ObjectPicker.ObjectInstance.LastSpawnedItem!;
        room.Play("wait 0.5, tap Placing/Panel/Place, wait 0.3");
        ObjectPicker.ObjectInstance.SpawnObject(DiyObjectType.Furniture, "RoundRug", dragOnSpawn: false);
        Assert.False(blanket.FindBelow<Box>()!.Contains(ObjectPicker.ObjectInstance.LastSpawnedItem!.FindBelow<Box>()!.Center));
    }

    /// <summary>The floor is free only in the corner where the buttons are.</summary>
    [Fact]
    public void A_new_carpet_in_a_full_room_appears_beside_the_buttons()
    {
        // Puts six people at -8, -6, -4, -2, 0 and 2, which leaves only the right side of the
        // floor.
        for (var x = -8f; x < 3; x += 2) room.Put("Dad", x, -4);
        ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Furniture, "RoundRug", dragOnSpawn: false);
        var rug = ObjectPicker.ObjectInstance.LastSpawnedItem!;
        room.Run(0.5);
        // The rug itself is ignored, since it lies at its own centre and would otherwise count as
        // covering it.
        Assert.False(HitTest.IsCovered(rug, rug.FindBelow<Box>()!.Center, ignored: rug));
    }

    /// <summary>The table is too wide for all gaps between the furniture.</summary>
    [Fact]
    public void New_furniture_in_a_full_room_appears_beside_the_people_who_would_hide_it()
    {
        // Three people stand at -1.5, 0 and 1.5.
        for (var x = -1.5f; x < 2; x += 1.5f) room.Put("Dad", x, -4);
        ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Furniture, "Table", dragOnSpawn: false);
        var center = ObjectPicker.ObjectInstance.LastSpawnedItem!.Get<Box>()!.Center;
        // Only the centre of the table has to be clear of all characters. They may still overlap
        // its sides.
        Assert.DoesNotContain(CharacterList.AllCharacters, person => person.Get<Box>()!.Contains(center));
    }

    [Theory]
    [InlineData("SideTable", 8)]
    [InlineData("HeartRug", 8)]
    [InlineData("MoonSticker", 3)]
    public void Each_copy_of_furniture_appears_at_a_different_position_in_a_full_room(string furniture, int copies)
    {
        room.Play($"tap Arrange, wait 0.2, tap {furniture}, wait 0.3");
        for (var copy = 0; copy < copies; copy++) room.Play("tap Placing/Panel/Duplicate, wait 0.6");
        // Sorted by horizontal position, so that comparing neighbours is enough to show that no
        // two pieces are close together.
        var positions = Scenes.All<DIYStaticObject>().Where(piece => piece.Name == furniture)
            .Select(static piece => piece.Object.Position.X).Order().ToList();
        // The original counts too: eight copies make nine positions and eight gaps to check.
        Assert.Equal(copies + 1, positions.Count);
        Assert.All(positions.Zip(positions.Skip(1)), static pair => Assert.True(pair.Second - pair.First > 0.3f, $"{pair}"));
    }

    [Fact]
    public void Items_keep_their_size_on_a_copy_of_enlarged_furniture()
    {
        room.Play("tap Arrange, wait 0.2, tap BunkBed, wait 0.3, pinch 1.3, tap Placing/Panel/Duplicate, wait 0.6");
        var pillows = Scenes.All<SnapPoint>().FindAll(static point => point.Name == "LowerPillow");
        Assert.Equal(2, pillows.Count);
        // Compares sizes in the world. If the factor were applied to the copy twice, its pillow
        // would be 1.69 times as large instead of 1.3 times.
        Assert.Equal(pillows[0].Object.Scale.Y, pillows[1].Object.Scale.Y, 0.01f);
    }

    [Fact]
    public void A_tap_on_a_microphone_selects_the_microphone_not_the_stage_below_it()
    {
        room.Play("scene Serialized_DIY_Birthday_Scene, wait 0.5, tap Arrange, wait 0.3");
        // The camera is moved after Arrange was tapped, so that the microphone can be reached by
        // the next tap.
        RandomPlayTests.MoveCameraTo(6);
        room.Play("tap StageMic, wait 0.3");
        Assert.Equal("StageMic", Scenes.First<StaticObjectPlacer>()!.CurrentObject?.Object.Name);
    }

    [Fact]
    public void A_new_microphone_is_drawn_in_front_of_everybody_during_a_song()
    {
        ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Furniture, "MicStand", false);
        room.Play("wait 0.5, tap Placing/Panel/Place, wait 0.3, drag Mia to MicStand, wait 1");
        Assert.Equal(World.ActiveMicSortingLayer, Scenes.Named("MicStand")!.FindBelow<Sprite>()!.Layer);
    }

    [Fact]
    public void A_tap_on_a_closed_theatre_selects_the_theatre_not_the_toy_behind_its_curtain()
    {
        var theatre = room.Put("PuppetTheatre", -2, -3);
        // The theatre has to be open for the teddy to be put on its boards, and is closed again
        // before the arranging starts. The tap then aims at the teddy but meets the curtain.
        theatre.Get<Cupboard>()!.Open();
        room.Put("Teddy", 4, -4);
        room.Play("drag Teddy to PuppetTheatre/Boards, wait 1.5, expect Teddy on PuppetTheatre");
        theatre.Get<Cupboard>()!.Close();
        room.Play("tap Arrange, wait 0.3, tap Teddy, wait 0.3");
        Assert.Equal(theatre, Scenes.First<StaticObjectPlacer>()!.CurrentObject?.Object);
    }

    [Fact]
    public void A_character_dropped_below_a_turned_bridge_stands_on_the_ground()
    {
        room.Play("scene Serialized_DIY_Picnic_Scene, wait 0.5");
        var bridge = Scenes.Named("Bridge")!;
        // The bridge is turned and moved directly, so that the drop point at 9 -4.2 lies below it.
        // The guest must land on a surface that really contains the point, not on the bridge
        // above.
        bridge.Angle = 40;
        bridge.Position = new Vector3(9, -2, bridge.Position.Z);
        RandomPlayTests.MoveCameraTo(9);
        var guest = Scenes.Named("Ida")!.Get<Draggable>()!;
        room.Drag(guest, new Vector2(9, -4.2f));
        room.Run(1.5);
        Assert.True(guest.IsInSurface(guest.LandedSurface));
    }

    [Fact]
    public void A_character_at_a_table_stays_in_front_while_the_table_is_being_placed()
    {
        room.Play("scene Serialized_DIY_Picnic_Scene, wait 0.5");
        var guest = Scenes.Named("Otto")!;
        var table = Scenes.Named("PicnicTable")!;
        var depth = guest.Position.Z;
        room.Play("tap Arrange, wait 0.3, tap PicnicTable, wait 0.3");
        // A smaller Z is nearer to the viewer. While the table is being placed it comes forward,
        // so the guest sitting at it has to come forward as well.
        Assert.True(guest.Position.Z < table.Position.Z, $"Otto is at {guest.Position}, the table at {table.Position}");
        room.Play("tap Placing/Panel/Place, wait 0.3");
        // The guest must return to the former depth once the table is placed, or each editing
        // would bring guests further to the front.
        Assert.Equal(depth, guest.Position.Z, 0.01f);
    }

    [Fact]
    public void A_reset_undoes_moving_scaling_copying_and_deleting_furniture()
    {
        var before = DescribeFurniture();
        room.Play("""
            tap Arrange, wait 0.2, tap SideTable, wait 0.3, drag at 0 -2 to 2 -3
            pinch 0.7, tap Duplicate, wait 0.3, drag at 0 -2 to -2 -3
            """);
        room.Play("tap CubeShelf, wait 0.3, tap Placing/Panel/Delete, wait 0.3");
        // Shows that the edits had an effect. Otherwise a reset that does nothing would pass.
        Assert.NotEqual(before, DescribeFurniture());
        room.Play("tap MoonSticker, wait 0.3, tap Placing/Panel/Reset, wait 0.3, tap Placing/Panel/Place, wait 0.3");
        Assert.Equal(before, DescribeFurniture());
        room.Restart();
        Assert.Equal(before, DescribeFurniture());

        // The descriptions are sorted because deleting and restoring pieces may change the order
        // in which they are found.
        static List<string> DescribeFurniture() =>
            [.. Scenes.All<DIYStaticObject>().Select(static piece => Describe(piece.Object)).Order()];

        // Rounded to one decimal, so tiny deviations rarely matter, and formatted independently of
        // the machine's language.
        static string Describe(SceneObject piece) => FormattableString.Invariant(
            $"{piece.Get<Base>()!.GetName()} {piece.Position.X:F1} {piece.Position.Y:F1} {piece.LocalScale.Y:F1}");
    }

    [Fact]
    public void A_reset_keeps_the_size_that_a_photographed_table_was_given_in_its_editor()
    {
        var maker = Scenes.All<BgObjectCreator>().Find(static maker => maker.DiyObjectType == DiyObjectType.Table)!;
        // The picture needs 60 times 30 pixels, which is 1800.
        maker.CreateObject(Picture.FromPixels(60, 30, [.. Enumerable.Repeat(new Pixel(200, 40, 40, 255), 1800)]), "Desk");
        maker.SpawnObject();
        room.Play("wait 0.5, tap Placing/Panel/Place, wait 0.3");
        var table = maker.LastSpawnedObject!;
        var editor = Scenes.First<DIYObjectEditor>()!;
        editor.Init(DiyObjectType.Table, table.Name, null, ObjectDataToUpload.ObjectUploadingState.insert);
        editor.Resize(0.5f);
        editor.SaveAndClose();
        // Taken after the editor has halved the table, so this smaller size is what the reset must
        // keep.
        var size = table.Scale;
        // Another piece is selected and scaled here, but the reset applies to the whole scene and
        // therefore reaches the photographed table too.
        room.Play("wait 0.5, tap Arrange, wait 0.2, tap SideTable, wait 0.3, pinch 1.2, tap Placing/Panel/Reset, wait 0.3");
        Assert.Equal(size, table.Scale);
    }

    /// <summary>Returns the names of all stickers, from back to front.</summary>
    private static List<string> GetStickers() =>
    [
        .. Scenes.All<DIYStaticObject>().Where(static piece => piece.Type == DiyObjectType.StaticBG)
            .OrderByDescending(static piece => piece.ZPosition).Select(static piece => piece.Name),
    ];

    /// <summary>
    /// Uses the collider's bounds at rest. A piece without a collider makes the test fail with an
    /// exception.
    /// </summary>
    private static float GetBottom(SceneObject piece) => piece.Get<Engine.Physics.Collider>()!.RestBounds.Min.Y;

    /// <summary>
    /// Asks for what would be saved now, which can differ from the wall on the screen while the
    /// panel is open. Returns null if there is no map of skins.
    /// </summary>
    private static string? GetWallSkin() => Scenes.First<BGPicker>()!.Serialize().bgReskinnerMap?["Wall"];
}
