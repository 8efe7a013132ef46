/*
 * Plays the way from a photo or album picture through cutting out to a toy, a wall picture, a
 * wallpaper or a floor, and checks the screens, the scene and the files that remain. The devices
 * are played by folders: what lies in Devices/Camera or Devices/Pictures below the data folder is
 * what the game gets to see. Tests fill these folders, call Begin to open a room on them and then
 * act through scripts, whose expect steps are checks as well. The data folder outlives the room,
 * so a test can dispose one room and begin another to see what was really stored.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Storing;
using Game.Characters;
using Game.Diy.Imaging;
using Game.Guided;
using Game.Tests.Behaviours;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Diy;

/// <summary>Tests the way from the camera or the album to a toy, through all screens.</summary>
public sealed class WorkshopTests : IDisposable
{
    /// <summary>
    /// A folder of its own for each test, as pictures left by another one would upset the file
    /// counts.
    /// </summary>
    private readonly string data = Directory.CreateTempSubdirectory("workshop_").FullName;
    /// <summary>
    /// Null until Begin. A test that begins twice has to dispose the first room itself, since
    /// Dispose only knows the latest one.
    /// </summary>
    private Playroom? room;

    private static List<ObjectCreator> Makers => Scenes.All<ObjectCreator>();

    /// <summary>The photo as it is cut out so far.</summary>
    private static Picture CutOut =>
        Scenes.All<Engine.Interface.Image>()
            .Find(static image => image.Path.EndsWith("Cutting/Sheet/Paper/Mat/Photo.Image", StringComparison.Ordinal))!.Picture!;

    /// <summary>
    /// A missing folder counts as empty, so this can be read before anything was saved. A toy adds
    /// two files and a photo for a wall or floor adds one, which the expected numbers in the tests
    /// rest on.
    /// </summary>
    private string[] SavedPictures =>
        Directory.Exists(Path.Combine(data, "SavedPictures")) ? Directory.GetFiles(Path.Combine(data, "SavedPictures")) : [];

    public void Dispose()
    {
        // The room goes first, as it works with files in the folder that is deleted next. It is
        // null if a test failed before Begin.
        room?.Dispose();
        Directory.Delete(data, true);
    }

    /// <summary>There must be no toy without its pictures, and no picture without its toy.</summary>
    [Theory]
    [InlineData(2, 0)]
    [InlineData(3, 0)]
    [InlineData(4, 1)]
    [InlineData(5, 1)]
    [InlineData(6, 1)]
    public void A_crash_while_making_a_toy_leaves_a_complete_toy_or_none(int steps, int expected)
    {
        PhotoStudio.ShowIn(data, "Camera", "teddy.png");
        Begin();
        // Each case plays the first few steps and then drops the room without quitting. After 3
        // steps the photo is taken but not confirmed, so nothing may be stored. After 4, Done has
        // only just been tapped and the toy must already be complete, without any further wait.
        string[] allSteps =
        [
            "tap Create, wait 0.5", "tap ThingsPage/TakePhoto, wait 0.5", "tap Shutter, wait 0.2", "tap Done", "wait 0.1", "wait 2"
        ];
        foreach (var step in allSteps.Take(steps)) room!.Play(step);
        room!.Dispose();

        // The second room reads the same folder, so it shows what was stored and not what was in
        // memory.
        Begin();
        var toys = Makers.Find(static maker => maker.DiyObjectType == DiyObjectType.Draggable)!.OwnItems;
        Assert.Equal((expected, 2 * expected), (toys.Count, SavedPictures.Length));
        // Being listed isn't enough: each toy must also load from its files.
        Assert.All(toys, static toy => Assert.NotNull(DiyCreatorList.Create(DiyObjectType.Draggable, toy.Name)));
        Assert.Empty(room!.Problems);
    }

    [Theory]
    [InlineData("tap CameraScreen/Screen/Back", true)]
    [InlineData("key Escape", true)]
    [InlineData("tap Shutter, wait 0.2, tap Cutting/Sheet/Paper/Close", true)]
    [InlineData("tap Shutter, wait 0.2, key Escape", true)]
    [InlineData("tap Shutter, wait 0.2, tap Done", false)]
    public void Leaving_the_workshop_in_any_way_closes_all_its_screens(string steps, bool isBackAtTable)
    {
        PhotoStudio.ShowIn(data, "Camera", "teddy.png");
        Begin();
        // The second round shows that nothing left over from the first blocks the way through the
        // screens.
        for (var times = 0; times < 2; times++)
        {
            room!.Play($"tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, {steps}, wait 2");
            // Leaving without a toy leads back to the create screen, which has its own Back
            // button. After Done the player isn't there, so Escape is pressed instead.
            room.Play(isBackAtTable ? "tap CreateScreen/Sheet/Back, wait 0.5" : "key Escape, wait 0.5");
            room.Play("expect visible Create, expect gone Cutting/Sheet, expect gone CameraScreen/Screen");
            Assert.False(Camera.CoveringScreens.Any);
        }
        // Only Done stores anything: two rounds with two files each make 4.
        Assert.Equal(isBackAtTable ? 0 : 4, SavedPictures.Length);
        Assert.Empty(room!.Problems);
    }

    /// <summary>
    /// If the camera is refused, the game explains why it needs one and tries once more. After a second refusal it gives up.
    /// </summary>
    [Theory]
    [InlineData(true, "expect gone FoxSays, tap Shutter, wait 0.3, expect visible Done")]
    [InlineData(false, """
        expect visible FoxSays, tap Guides/Next, wait 0.5, expect gone CameraScreen/Screen, tap ThingsPage/TakePhoto, wait 0.5
        key Escape, wait 0.5, expect gone FoxSays, expect visible ThingsPage
        """)]
    public void A_refused_camera_is_explained_and_requested_once_more(bool isAllowedThen, string ending)
    {
        // An empty file where the folder with the camera's pictures would be plays the refused
        // camera.
        var camera = Path.Combine(Directory.CreateDirectory(Path.Combine(data, "Devices")).FullName, "Camera");
        File.WriteAllText(camera, "");
        Begin();
        room!.Play("tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, expect visible FoxSays");
        if (isAllowedThen)
        {
            // The file has to go first, because a folder can't have the same name beside it.
            File.Delete(camera);
            PhotoStudio.ShowIn(data, "Camera", "teddy.png");
        }
        room.Play($"tap Guides/Next, wait 0.5, {ending}");
        Assert.Empty(room.Problems);
    }

    /// <summary>The very first photo begins with an introduction, during which the outline of a plate must be hidden.</summary>
    [Fact]
    public void The_outline_is_hidden_during_the_camera_introduction()
    {
        PhotoStudio.ShowIn(data, "Camera", "teddy.png");
        Begin();
        // In the other tests TakePhoto leads straight to the viewfinder, so the introduction must
        // be made due again here, before that screen is opened.
        TutorialSerializer.ResetTutorial(TutorialManager.Tutorials.CameraIntroductionNew);
        room!.Play("""
            tap Create, wait 0.5, tap SnacksTab, wait 0.2, tap SnacksPage/TakePhoto, wait 0.5
            expect visible Introduction/Panel, expect gone Scene/Outline
            """);
        // The outline may only appear once three taps on Next have ended the introduction.
        room.Play("""
            tap Introduction/Panel/Next, tap Introduction/Panel/Next, tap Introduction/Panel/Next, wait 0.5
            expect visible Scene/Outline, expect gone Introduction/Panel, tap Shutter, wait 0.3, expect visible Cutting/Sheet
            """);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Without_a_camera_the_viewfinder_leads_to_the_album()
    {
        // Only the album is filled. With nothing in Devices/Camera, the viewfinder offers
        // Asleep/Album instead of a picture.
        PhotoStudio.ShowIn(data, "Pictures", "toy-car.png");
        Begin();
        room!.Play("""
            tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5
            tap Asleep/Album, wait 0.8, tap Take, wait 0.3, tap Done, wait 2
            """);
        Assert.Equal(2, SavedPictures.Length);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_camera_that_is_connected_late_appears_in_the_open_viewfinder()
    {
        Begin();
        room!.Play("tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, expect visible Asleep/Album");
        // Shown while the viewfinder is open. Nothing is tapped before the next check, so the
        // viewfinder has to notice the camera by itself within 1.5 seconds.
        PhotoStudio.Show("Camera", "teddy.png");
        room.Play("wait 1.5, expect gone Asleep/Album, tap Shutter, wait 0.3, expect visible Cutting/Sheet");
    }

    [Fact]
    public void An_album_picture_follows_its_finger_after_another_finger_has_tapped()
    {
        PhotoStudio.ShowIn(data, "Pictures", "toy-car.png");
        Begin();
        room!.Play("tap Create, wait 0.5, tap ThingsPage/ChoosePicture, wait 0.8");
        var picture = Scenes.Named("AlbumFrame")!.Child("Sheet/Board/Picture")!;
        // The fingers are given in screen pixels, so the picture's place is converted to pixels
        // here and again for the comparison at the end.
        var start = Camera.Main!.WorldToScreen(picture.Position.Flat());
        var goal = start - new Vector2(150, 0);
        room.DragAfterOtherFingerTaps(start, goal);
        // A picture that followed the other finger, or stopped following its own, would not arrive
        // 150 pixels to the left.
        Assert.Equal(goal.X, Camera.Main.WorldToScreen(picture.Position.Flat()).X, 1f);
    }

    /// <summary>Children hold a tablet with a thumb on the screen, and a scaled picture reaches its edge.</summary>
    [Theory]
    [InlineData("wait 0.8, pinch 2.3, wait 0.2", 60)]
    [InlineData("wait 0.2", 640)] // touched before it can be moved
    public void An_album_picture_can_be_taken_while_a_thumb_rests_on_it(string preparation, int thumb)
    {
        PhotoStudio.ShowIn(data, "Pictures", "toy-car.png");
        Begin();
        room!.Play($"tap Create, wait 0.5, tap ThingsPage/ChoosePicture, {preparation}");
        var button = Scenes.Named("AlbumFrame")!.Child("Sheet/Take")!;
        // The thumb at 60 needs the pinch by 2.3 to have the picture beneath it, while 640 lies on
        // the picture at its normal size.
        room.TapWhileOtherFingerRests(Camera.Main!.WorldToScreen(button.Position.Flat()), new Vector2(thumb, 300));
        room.Play("expect gone AlbumFrame/Sheet, expect visible Cutting/Sheet");
    }

    /// <summary>The toy only consists of what is inside the frame, even after going back to the album.</summary>
    [Fact]
    public void An_album_picture_can_be_scaled_and_rotated_again_before_the_toy_is_made()
    {
        PhotoStudio.ShowIn(data, "Pictures", "toy-car.png");
        Begin();
        room!.Play("tap Create, wait 0.5, tap ThingsPage/ChoosePicture, wait 0.8, pinch 1.3, wait 0.1, tap Take, wait 0.3");
        var tooLarge = CutOut.Width;
        room.Play("tap Again, wait 0.8, turn 90, wait 0.1, tap Take, wait 0.3");
        // The quarter turn must show as a cut-out that is taller than wide. Its smaller width also
        // proves that the second Take replaced the first result.
        Assert.True(CutOut.Height > CutOut.Width && CutOut.Width < tooLarge, $"{CutOut.Width} x {CutOut.Height}, after {tooLarge}");
        room.Play("tap Again, wait 0.8, key Escape, wait 0.5, expect visible ThingsPage, expect gone AlbumFrame/Sheet");
        // Done was never tapped, so neither of the two cut-outs may have been stored.
        Assert.Empty(SavedPictures);
    }

    /// <summary>Two fingers always turn a picture a little, which blurs its edge. That edge has to go with the backdrop.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(20)]
    [InlineData(45)]
    public void The_backdrop_of_an_album_picture_is_removed_at_any_rotation(int degrees)
    {
        PhotoStudio.ShowIn(data, "Pictures", "toy-car.png");
        Begin();
        room!.Play($"tap Create, wait 0.5, tap ThingsPage/ChoosePicture, wait 0.8, turn {degrees}, wait 0.1, tap Take, wait 0.3");
        // A rim of backdrop left along the edge would keep the cut-out about as large as the whole
        // turned picture, which these limits rule out.
        Assert.True(CutOut is { Width: < 600, Height: < 500 }, $"{CutOut.Width} x {CutOut.Height}");
    }

    /// <summary>The corners of a picture that was scaled down are transparent, since they lie between pixels.</summary>
    [Fact]
    public void The_backdrop_of_an_album_picture_is_removed_at_a_smaller_size()
    {
        PhotoStudio.ShowIn(data, "Pictures", "toy-car.png");
        Begin();
        room!.Play("tap Create, wait 0.5, tap ThingsPage/ChoosePicture, wait 0.8, pinch 0.6, wait 0.1, tap Take, wait 0.3");
        // The limits are tighter than those for a rotated picture, because the toy itself shrinks
        // to 0.6 of its size.
        Assert.True(CutOut is { Width: < 400, Height: < 250 }, $"{CutOut.Width} x {CutOut.Height}");
    }

    /// <summary>A picture that has left the frame or fills the screen returns to its last good position.</summary>
    [Theory]
    [InlineData("press screen 640 360, move screen 1270 360, wait 0.1, release", "Outside")]
    [InlineData("pinch 5", "TooLarge")]
    public void An_album_picture_moved_out_of_the_frame_or_scaled_too_large_returns(string move, string notice)
    {
        PhotoStudio.ShowIn(data, "Pictures", "toy-car.png");
        Begin();
        // The notice names the message that belongs to the move. After it is closed, Take is
        // tapped without moving the picture again, so the game must have put it back by itself.
        room!.Play($"""
            tap Create, wait 0.5, tap ThingsPage/ChoosePicture, wait 0.8, {move}, wait 0.3, tap {notice}/Sheet/Panel/Close
            wait 0.5, expect gone {notice}/Sheet, tap Take, wait 0.3, expect visible Cutting/Sheet
            """);
        // A picture that was still outside the frame would leave hardly anything to cut out.
        Assert.True(CutOut.Width > 100);
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// If a small toy leaves hardly anything of the photo, the game asks twice
    /// whether to cut away less, and then suggests another photo with a larger toy.
    /// </summary>
    [Theory]
    [InlineData("tap Less/Sheet/Panel/No, wait 0.5", 0.25f)]
    [InlineData("tap Less/Sheet/Panel/Yes, wait 3, tap Less/Sheet/Panel/No, wait 0.5", 0.15f)]
    [InlineData("tap Less/Sheet/Panel/Yes, wait 3, tap Less/Sheet/Panel/Yes, wait 3, tap OtherPhoto/Sheet/Panel/No, wait 0.5", 0.25f)]
    [InlineData("""
        tap Less/Sheet/Panel/Yes, wait 3, tap Less/Sheet/Panel/Yes, wait 3, tap OtherPhoto/Sheet/Panel/Yes, wait 0.5
        tap HowToPhotograph/Sheet/Panel/Close, wait 0.5, tap Shutter, wait 1.2, tap Less/Sheet/Panel/No, wait 0.5
        """, 0.25f)]
    public void If_hardly_anything_of_a_photo_is_left_the_game_offers_to_cut_away_less(string answers, float range)
    {
        // The toy covers 40 by 40 of 400 by 300 pixels, about 1.3 % of the photo, which is little
        // enough to bring up the question.
        ShowSmallToy();
        // The slider value tells which result is in force. It starts at 0.25 and one Yes lowers it
        // to 0.15. It is back at 0.25 when the other photo is declined after two, and also when a
        // new photo is taken.
        PhotographAndAnswer(answers, range);
    }

    /// <summary>The toy was far from the camera, but nothing of it is missing.</summary>
    [Fact]
    public void A_small_but_complete_cut_out_becomes_a_toy_of_normal_size_without_a_question()
    {
        // 100 by 100 pixels are about 8 % of the photo, compared with 1.3 % in the tests that
        // expect the question.
        ShowSmallToy(size: 100);
        Begin();
        // Other tests answer the question after the same 1.2 seconds, so it isn't merely late when
        // it is missing here.
        room!.Play("""
            tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, tap Shutter
            wait 1.2, expect gone Less/Sheet, tap Done, wait 2
            """);
        var toy = Makers.Find(static maker => maker.DiyObjectType == DiyObjectType.Draggable)!.LastSpawnedObject!;
        // In the photo the toy takes up only a third of the height, yet in the room it has to be
        // between 1 and 2 units high.
        Assert.InRange(PhotoShape.GetPicturePart(toy)!.Get<Sprite>()!.Bounds.Size.Y, 1, 2);
    }

    /// <summary>The viewfinder shows the whole picture.</summary>
    [Fact]
    public void A_photo_from_an_upright_camera_keeps_its_full_height()
    {
        // The toy reaches from row 21 to row 379 and is 359 pixels high. The range checked below
        // allows a few lost edge pixels, but not a photo that was cropped at the top or bottom.
        ShowPhoto(
            static (x, y) => x is > 100 and < 200 && y is > 20 and < 380 ? new Pixel(200, 30, 30) : new Pixel(240, 240, 240),
            width: 300, height: 400);
        Begin();
        room!.Play("tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, tap Shutter, wait 0.5");
        Assert.InRange(CutOut.Height, 350, 360);
    }

    /// <summary>Light from one side gives the backdrop many colours, one of which may be that of the toy.</summary>
    [Theory]
    [InlineData("tap Keep/Sheet/Panel/Yes, wait 0.5, tap HowToPhotograph/Sheet/Panel/Close, wait 0.5", 0.15f)]
    [InlineData("tap Keep/Sheet/Panel/No, wait 0.5", 0.25f)]
    public void After_cutting_away_less_the_player_can_keep_or_undo_the_result(string answer, float range)
    {
        // The first matching arm wins, so the small red square must come before the light area
        // that surrounds it. (200, 150) is red, (130, 60) is light grey, and outside that area the
        // grey changes from 100 to 155 at x = 200.
        ShowPhoto(static (x, y) => x switch
        {
            > 180 and < 220 when y is > 130 and < 170 => new Pixel(200, 30, 30),
            > 120 and < 280 when y is > 50 and < 250 => new Pixel(210, 210, 210),
            < 200 => new Pixel(100, 100, 100),
            _ => new Pixel(155, 155, 155),
        });
        // Cutting away less brings up the Keep question. Yes leaves the slider at 0.15 and No
        // returns it to 0.25.
        PhotographAndAnswer($"tap Less/Sheet/Panel/Yes, wait 3, {answer}", range);
    }

    [Fact]
    public void The_buttons_of_the_place_do_not_flash_before_a_new_picture_is_placed()
    {
        PhotoStudio.ShowIn(data, "Camera", "teddy.png");
        Begin();
        var button = Scenes.Named("Everybody")!;
        // Done is only pressed here and released on the next line, so that the frames counted
        // below start right at the release.
        room!.Play("tap Create, wait 0.5, tap PicturesTab, wait 0.3, tap PicturesPage/TakePhoto, wait 0.5, tap Shutter, wait 0.5, press Done");
        room.Release();
        // A flash may last a single frame, which a check after a longer wait would miss.
        for (var frame = 0; frame < 30; frame++)
        {
            room.RunFrame();
            // Visible means active below an enabled canvas, so the button may be hidden in either
            // way.
            Assert.False(button.IsActive && button.FindAbove<Canvas>()!.Enabled, $"It is visible in frame {frame}");
        }
    }

    /// <summary>An invisible toy would be in the player's way for ever.</summary>
    [Fact]
    public void An_empty_cut_out_cannot_be_saved_as_a_toy()
    {
        // No x is both at least 180 and below 180 + 0, so the photo has one colour throughout and
        // nothing but backdrop to cut away.
        ShowSmallToy(size: 0);
        Begin();
        room!.Play("""
            tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, tap Shutter
            wait 1.2, tap Less/Sheet/Panel/No, wait 0.5, tap Done, wait 1
            """);
        // The tap on Done must be refused without closing the screen, since the next step still
        // uses its slider.
        Assert.Empty(SavedPictures);
        room.Play("drag Backdrop/Track/Knob to Backdrop/Little, wait 0.3, tap Done, wait 2"); // with its backdrop the photo isn't empty
        Assert.Equal(2, SavedPictures.Length);
    }

    [Fact]
    public void A_wall_photo_can_be_closed_after_a_question_about_an_earlier_toy_photo()
    {
        ShowSmallToy();
        Begin();
        // Answers the question for a toy and then leaves by way of all the screens. The wall photo
        // below opens the same Cutting/Sheet, where anything left over from that question could
        // keep it from closing.
        room!.Play("""
            tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, tap Shutter, wait 1.2, tap Less/Sheet/Panel/No, wait 0.5
            tap Again, wait 0.6, tap CameraScreen/Screen/Back, wait 0.5, tap CreateScreen/Sheet/Back, wait 0.5
            """);
        room.Play("""
            tap Paint, wait 0.8, tap Photograph, wait 0.6, tap Shutter, wait 0.3
            tap Cutting/Sheet/Paper/Close, wait 0.5, expect gone Cutting/Sheet
            """);
    }

    [Fact]
    public void Another_photo_can_be_taken_after_cutting_away_less_twice()
    {
        // At this size the game doesn't ask on its own, so the two taps on Adjust are what cuts
        // away less.
        ShowSmallToy(size: 100);
        Begin();
        room!.Play("""
            tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, tap Shutter, wait 1.2, tap Adjust
            wait 3, tap Adjust, wait 3, tap Again, wait 0.6, expect visible Shutter
            """);
    }

    [Fact]
    public void The_photo_can_be_closed_after_declining_to_cut_away_less()
    {
        ShowSmallToy();
        Begin();
        // After No, a single tap on Close has to be enough.
        room!.Play("""
            tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, tap Shutter, wait 1.2
            tap Less/Sheet/Panel/No, wait 0.5, tap Cutting/Sheet/Paper/Close, wait 0.5, expect gone Cutting/Sheet
            """);
    }

    [Fact]
    public void The_offer_to_cut_away_less_is_not_made_while_the_player_renames_the_toy()
    {
        ShowSmallToy();
        Begin();
        // Elsewhere the question is up 1.2 seconds after the shutter. Here renaming begins after
        // 0.2 seconds and goes on for 1.5, so it spans the moment at which the question would
        // come.
        room!.Play("""
            tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, tap Shutter, wait 0.2
            tap Cutting/Sheet/Paper/Rename, wait 1.5, expect gone Less/Sheet
            """);
        // Escape only ends the renaming. Done must then store the toy although the question was
        // never answered.
        room.Play("key Escape, wait 0.3, tap Done, wait 2");
        Assert.Equal(2, SavedPictures.Length);
    }

    /// <summary>The picture has to change in the frame in which the finger leaves the slider.</summary>
    [Fact]
    public void Releasing_the_backdrop_slider_updates_the_cut_out_in_the_same_frame()
    {
        PhotoStudio.ShowIn(data, "Camera", "teddy.png");
        Begin();
        room!.Play("tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, tap Shutter, wait 0.5");
        var before = CutOut.Width;
        room.Play("press Backdrop/Track/Knob, move screen 800 252");
        // While the finger is still down, the cut-out has to stay as it was.
        Assert.Equal(before, CutOut.Width);
        room.Release();
        // Exactly one frame, as more would hide a late update.
        room.RunFrame();
        Assert.NotEqual(before, CutOut.Width);
    }

    [Theory]
    [InlineData("teddy.png", 1)]
    [InlineData("words.png", 0)]
    [InlineData("empty.png", 0)]
    [InlineData("half.png", 0)]
    [InlineData(null, 0)]
    public void An_album_picture_becomes_a_toy_and_an_unreadable_file_shows_a_message(string? chosen, int expected)
    {
        // The file is called teddy.png in each case, and chosen only decides what it contains. The
        // picture is put there first, then its content is replaced. With null there is no picture
        // to choose.
        if (chosen is not null) PhotoStudio.ShowIn(data, "Pictures", "teddy.png");
        var path = Path.Combine(data, "Devices", "Pictures", "teddy.png");
        if (chosen == "words.png") File.WriteAllText(path, "Once upon a time");
        if (chosen == "empty.png") File.WriteAllText(path, "");
        // The first 200 bytes still begin like a picture, so reading only fails further on.
        if (chosen == "half.png") File.WriteAllBytes(path, File.ReadAllBytes(path)[..200]);
        Begin();
        room!.Play("tap Create, wait 0.5, tap ThingsPage/ChoosePicture, wait 1");
        // The message is for a file that can't be read. Without any picture the player returns to
        // the page with no message to close.
        if (expected == 0 && chosen is not null) room.Play("tap NoPicture/Sheet/Panel/Close, wait 0.5");
        room.Play(expected == 0 ? "expect visible ThingsPage" : "tap Take, wait 0.3, tap Done, wait 2");
        Assert.Equal(2 * expected, SavedPictures.Length);
    }

    [Theory]
    [InlineData("Walls", "", "type Fur, tap Submit", "Fur")]
    // The photo is kept even if the player doesn't name it.
    [InlineData("Ground", "tap Painting/WallsAndFloors/Panel/Tabs/SideTab[2], wait 0.3, ", "key Escape", "Floor1")]
    public void A_photo_used_as_wallpaper_or_floor_is_kept_after_a_restart(string part, string steps, string naming, string name)
    {
        PhotoStudio.ShowIn(data, "Camera", "teddy.png");
        Begin();
        // The steps are inserted right before the next command, so they must be empty or end with
        // a comma and a space. The viewfinder is left once before the photo is taken, which must
        // not disturb the second visit.
        room!.Play($"""
            tap Paint, wait 0.8, {steps}tap Photograph, wait 0.6, tap CameraScreen/Screen/Back, wait 0.5
            tap Photograph, wait 0.6, tap Shutter, wait 0.3, tap Done, wait 1, {naming}, wait 0.5
            """);
        room.Play("tap Painting/WallsAndFloors/Panel/Close, wait 1");
        var look = GetLook(part);
        // The name is the one that was typed, or Floor1 if the player pressed Escape instead.
        Assert.Equal(name, look);
        Assert.Single(SavedPictures);
        room.Restart();
        Assert.Equal(look, GetLook(part));
        // The file carries the name of the look, which ties the restored wall or floor to its
        // picture.
        Assert.Contains(look, SavedPictures[0], StringComparison.Ordinal);
        Assert.Empty(room.Problems);

        static string GetLook(string part) => Scenes.All<Reskinner>().Find(reskinner => reskinner.Name == part)!.CurrentSkin!.Name;
    }

    [Fact]
    public void Each_photo_of_the_same_wall_is_as_bright_as_the_first()
    {
        PhotoStudio.ShowIn(data, "Camera", "teddy.png");
        Begin();
        room!.Play("tap Paint, wait 0.8");
        for (var photo = 0; photo < 2; photo++)
            room.Play("tap Photograph, wait 0.6, tap Shutter, wait 0.3, tap Done, wait 1, tap Submit, wait 0.7");
        // Both photos show the same picture, so their files must match byte for byte. Brightness
        // carried over from the first photo would change the second.
        Assert.Equal(File.ReadAllBytes(SavedPictures[0]), File.ReadAllBytes(SavedPictures[1]));
    }

    [Fact]
    public void A_toy_downloaded_from_the_gallery_is_listed_once_in_the_catalogue()
    {
        Begin();
        var maker = Makers.Find(static maker => maker.DiyObjectType == DiyObjectType.Edible)!;
        var store = maker.Get<DIYSerializer>()!;
        var photo = Picture.FromPixels(40, 40, new Pixel[1600]);
        // A toy is stored as two pictures, one under its name and one with "_display" added. The
        // paths returned here stand in for the downloaded files.
        var files = store.SaveImages([(photo, "Cake#me_display"), (photo, "Cake#me")]);
        // Creators of the other types get the call too. The one for Edible must still list the toy
        // once and not once per call.
        foreach (var creator in Makers) creator.CreateDownloadObject(DiyObjectType.Edible, files, "Cake#me");
        room!.Run(1);
        room.Play("tap Things, wait 0.8, expect visible CellCake");
        Assert.Equal(["Cake#me"], maker.OwnItems.Select(static made => made.Name));
    }

    /// <summary>Changes to a deleted toy mustn't apply to a new one of the same name.</summary>
    [Fact]
    public void A_new_toy_does_not_inherit_changes_of_a_deleted_toy_with_the_same_name()
    {
        Begin();
        var first = ToyMaking.Make(Picture.FromPixels(40, 40, new Pixel[1600]), "Bear");
        var name = first.Name;
        var size = first.LocalScale;
        // Stores a rotation of 90 and three times the size under the first toy's name. This has to
        // happen before the deletion, as the test is about what remains of it.
        DIYEditorList.SaveEditedObjectData(DiyObjectType.Draggable, name, 90, size * 3);
        first.Get<DIYObject>()!.Delete();
        room!.Run(1);
        var second = ToyMaking.Make(Picture.FromPixels(40, 40, new Pixel[1600]), "Bear");
        Assert.NotEqual(name, second.Name); // other places still know the first toy by its name
        // The player still reads "Bear", while the size is the one measured before the change and
        // the angle is 0 instead of 90.
        Assert.Equal(
            ("Bear", size, 0), (second.Get<DIYObject>()!.DisplayName, second.LocalScale, PhotoShape.GetPicturePart(second)!.LocalAngle));
    }

    /// <summary>A photo is only kept in memory while its toy exists.</summary>
    [Fact]
    public void Photos_of_destroyed_toys_do_not_accumulate_in_memory()
    {
        Begin();
        // ToList is essential. Without it the count at the end would run the query again and make
        // five new pictures, none of them destroyed.
        var photos = Enumerable.Range(0, 5).Select(static _ => Picture.FromPixels(40, 40, new Pixel[1600])).ToList();
        foreach (var photo in photos)
        {
            ToyMaking.Make(photo, "").Destroy();
            room!.Run(0.2);
        }
        // One photo may stay in memory, but the number must not grow with the toys: without any
        // release it would be 5.
        Assert.Equal(1, photos.Count(static photo => !photo.IsDestroyed));
    }

    /// <summary>This must also hold after a restart, and in a house whose catalogue begins with its own items.</summary>
    [Fact]
    public void All_own_toys_are_on_the_create_screen_and_in_the_catalogue_after_a_restart()
    {
        Begin();
        for (var number = 1; number <= 14; number++)
        {
            // The factor 18 gives each toy its own red and still fits a byte at 14, as 14 * 18 =
            // 252. A fifteenth toy would wrap around.
            ToyMaking.Make(
                Picture.FromPixels(40, 40, [.. Enumerable.Repeat(new Pixel((byte)(number * 18), 90, 120, 255), 1600)]), $"Bear {number}");
        }
        room!.Run(2);
        room.Quit();
        room.Dispose();

        Begin();
        // The newest toy comes first, so entry 14 is the oldest one, Bear 1, and the tray has to
        // scroll to reach it.
        room!.Play("tap Create, wait 0.5, scroll Tray/14, wait 0.3, tap Tray/14, wait 0.8");
        Assert.Equal("Bear 1", Scenes.Named("OneThing")!.Child("Sheet/Panel/Name")!.Get<Label>()!.Text);
        // The quotation marks keep a name that contains a space together.
        room.Play("key Escape, wait 0.8, tap Things, wait 0.8, tap RoomTab[5], wait 0.5, expect visible \"CellBear 14\"");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void An_own_picture_can_be_renamed_placed_again_and_deleted()
    {
        PhotoStudio.ShowIn(data, "Camera", "drawing.png");
        Begin();
        room!.Play("""
            tap Create, wait 0.5, tap PicturesTab, wait 0.3, tap PicturesPage/TakePhoto, wait 0.5
            tap Shutter, wait 0.5, tap Done, wait 1.5, tap Placing/Panel/Place, wait 0.5
            """);
        // Renames the picture in the catalogue, where its cell still carries the name Picture1.
        // The restart below shows whether the new name was stored.
        room.Play("""
            tap Things, wait 0.8, tap MorePacks, wait 0.3, tap Packs/List/Cards/Own, wait 0.5
            tap CellPicture1/Child/Rename, wait 0.8, type Cat, tap ThingCatalogue/NewName/Sheet/Panel/Submit, wait 0.5
            """);
        room.Quit();
        room.Dispose();

        Begin();
        room!.Play("tap Create, wait 0.5, tap PicturesTab, wait 0.3, tap PicturesPage/Tray/1, wait 0.8");
        var card = Scenes.Named("OneThing")!.Child("Sheet/Panel")!;
        Assert.Equal(("Cat", "1"), (card.Child("Name")!.Get<Label>()!.Text, card.Child("Count/Number")!.Get<Label>()!.Text));
        room.Play("tap OneThing/Sheet/Panel/Take, wait 0.5, expect gone OneThing/Sheet, tap Placing/Panel/Place, wait 0.5");
        // The copy placed before the restart and the one taken from the card both carry the new
        // name.
        Assert.Equal(2, Scenes.All<DIYStaticObject>().Count(static item => item.DisplayName == "Cat"));

        room.Play("""
            tap Create, wait 0.5, tap PicturesTab, wait 0.3, tap PicturesPage/Tray/1, wait 0.8
            tap OneThing/Sheet/Panel/Forget, wait 0.5, tap Farewell/Sheet/Panel/Yes, wait 0.5
            expect gone OneThing/Sheet
            """);
        // Forgetting the picture removes both placed copies and its files, not only the entry in
        // the tray.
        Assert.DoesNotContain(Scenes.All<DIYStaticObject>(), static item => item.DisplayName == "Cat");
        Assert.Empty(SavedPictures);
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// Opens an empty house on the data folder and lets it run for half a second before the first
    /// tap. Pictures that the devices should have from the start must be in place by then. The
    /// previous room is overwritten and not disposed, so that is up to the caller.
    /// </summary>
    private void Begin()
    {
        room = new Playroom(new GameOptions
        {
            Scene = "Serialized_DIY_House_EmptyHouse", ContentFolders = [Playroom.GameContent], DataFolder = data
        });
        PhotoStudio.Enter(room);
        room.Run(0.5);
    }

    /// <summary>
    /// Takes a photo, waits until the question is up and plays the answers. These have to end on
    /// the cutting screen, because Done is tapped there afterwards.
    /// </summary>
    private void PhotographAndAnswer(string answers, float range)
    {
        Begin();
        room!.Play($"tap Create, wait 0.5, tap ThingsPage/TakePhoto, wait 0.5, tap Shutter, wait 1.2, {answers}");
        // The slider is recognised only by its maximum of 0.4, so changing that value in the game
        // breaks this lookup.
        Assert.Equal(range, Scenes.All<Engine.Interface.Slider>().Find(static slider => slider.Max == 0.4f)!.Value, 0.001f);
        room.Play("tap Done, wait 2");
        Assert.Equal(2, SavedPictures.Length);
    }

    /// <summary>
    /// A red square on a light backdrop with its first corner at (180, 130). Above a size of 170 it
    /// would run out of the photo, which is 300 pixels high.
    /// </summary>
    private void ShowSmallToy(int size = 40) =>
        ShowPhoto((x, y) => x >= 180 && x < 180 + size && y >= 130 && y < 130 + size ? new Pixel(200, 30, 30) : new Pixel(240, 240, 240));

    /// <summary>
    /// Calls paint with column and row for each pixel, row by row: at a width of 400, pixel 401 is
    /// (1, 1). The result becomes what the camera sees, so this has to come before Begin.
    /// </summary>
    private void ShowPhoto(Func<int, int, Pixel> paint, int width = 400, int height = 300)
    {
        var pixels = Enumerable.Range(0, width * height).Select(i => paint(i % width, i / width)).ToArray();
        File.WriteAllBytes(
            Path.Combine(Directory.CreateDirectory(Path.Combine(data, "Devices", "Camera")).FullName, "seen.png"),
            Picture.FromPixels(width, height, pixels).EncodePng());
    }
}
