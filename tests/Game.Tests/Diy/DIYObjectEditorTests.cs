/*
 * Plays the toy editor from the catalogue of a place and checks that size, angle and deletion
 * reach the toy in the place, its catalogue button, the create screen, the upload and the saved
 * data. The constructor makes a toy car from a photo, so each test case starts with its own room
 * and an unedited toy. Tests usually remember the size first, drive the editor with scripted taps,
 * and compare with the toy found afterwards. One press of Larger multiplies the size by 1.2, and
 * one press of Turn subtracts 30 degrees.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.Diy.Editing;
using Game.Diy.Imaging;
using Game.GalleryClient;
using Game.Picker;
using Game.Picker.Editing;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Diy;

public sealed class DIYObjectEditorTests : IDisposable
{
    private readonly Playroom room = new("Serialized_DIY_House_EmptyHouse", Playroom.GameContent);
    private readonly string name;

    /// <summary>
    /// The background has to be removed before cropping, since AutoCrop can only cut away margins
    /// that are already empty. The run at the end gives the new toy time to settle in the place.
    /// </summary>
    public DIYObjectEditorTests()
    {
        room.WaitForRoom();
        var sheet = PhotoStudio.Read("toy-car.png");
        ImageProcessor.RemoveBG(sheet, 0.25f);
        ImageProcessor.AutoCrop(sheet);
        name = ToyMaking.Make(sheet.ToPicture(), "Car").Name;
        room.Run(3);
    }

    /// <summary>
    /// The toy is looked up anew on each use, because a restart replaces the objects and a kept
    /// reference would be stale. Destroyed or inactive clones are left out, and the test fails
    /// unless exactly one remains.
    /// </summary>
    private SceneObject Toy =>
        Assert.Single(
            DIYObjectLibrary.Instance!.GetClones(DiyObjectType.Draggable, name)!,
            static toy => toy is { IsDestroyed: false, Active: true });

    public void Dispose() => room.Dispose();

    [Fact]
    public void Changes_made_in_the_toy_editor_apply_in_the_place_and_after_a_restart()
    {
        var size = Toy.LocalScale.X;
        var bottom = Toy.Get<Base>()!.GetBottomEdgeCoordinate;
        room.Play("tap CellCar/Child/Change, wait 1, tap Enough, wait 0.5");
        // Undo takes back only the first turn, so two enlargements and three turns remain: 1.2 ×
        // 1.2 = 1.44 and 3 × -30 = -90.
        room.Play("tap Larger, tap Larger, tap Panel/Turn, wait 0.5, tap Undo, tap Panel/Turn, tap Panel/Turn, tap Panel/Turn, wait 0.2");
        room.Play("tap Done, wait 1");

        Assert.Equal(size * 1.44f, Toy.LocalScale.X, 0.01f);
        Assert.Equal(-90, PhotoShape.GetPicturePart(Toy)!.LocalAngle, 0.01f);
        // The toy has to grow upwards from its lower edge. Growing around its middle would sink it
        // into what it stands on.
        Assert.Equal(bottom, Toy.Get<Base>()!.GetBottomEdgeCoordinate, 0.02f);
        room.Restart();
        Assert.Equal(size * 1.44f, Toy.LocalScale.X, 0.01f);
        Assert.Equal(bottom, Toy.Get<Base>()!.GetBottomEdgeCoordinate, 0.02f);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_toy_is_uploaded_with_the_size_and_angle_that_the_editor_shows()
    {
        var size = Toy.LocalScale.X;
        var (angle, scale) = (0f, Vector3.One);
        // The handler reads the saved values at the moment of uploading, which is before Done is
        // tapped, so the editor must have stored its changes by then.
        DIYSpawnButton.OnUploadingEvent += toy => DIYEditorList.GetSavedObjectData(toy.DiyType, toy.Id, out angle, out scale);
        room.Play("tap CellCar/Child/Change, wait 1, tap Enough, wait 0.5, tap Larger, tap Panel/Turn, wait 0.2, tap Give, wait 1, tap Yes");
        Assert.Equal(-30, angle, 0.01f);
        Assert.Equal(size * 1.2f, scale.X, 0.01f);
        room.Play("wait 1, key Escape, wait 1, tap Done, wait 1");
        // Done after an upload must not apply the enlargement again, which would give 1.44.
        Assert.Equal(size * 1.2f, Toy.LocalScale.X, 0.01f);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_turned_toy_is_also_turned_in_the_catalogue_and_on_the_create_screen()
    {
        // The picture and its centre are taken before editing, so the checks below show that this
        // same button is updated and turns about its own middle. Two turns make -60.
        var picture = ObjectPicker.ObjectInstance!.GetOwnButton(name)!.Object.Child("Child/Photo")!.Get<Image>()!;
        var centre = picture.Bounds.Center;
        room.Play("tap CellCar/Child/Change, wait 1, tap Enough, wait 0.5, tap Panel/Turn, tap Panel/Turn, tap Done");
        room.Play("wait 1, tap Things, wait 1");
        Assert.Equal(-60, picture.Object.LocalAngle, 0.01f);
        Assert.InRange(Vector2.Distance(centre, picture.Bounds.Center), 0, 0.01f); // it stays in its cell
        room.Play("key Escape, wait 0.5, tap Create, wait 0.5");
        Assert.Equal(-60, Scenes.Named("ThingsPage")!.Child("Tray/List/Cells/1/Photo")!.LocalAngle, 0.01f);
    }

    /// <summary>The explanation hides the toy and disables the buttons.</summary>
    [Theory]
    [InlineData("key Escape, wait 0.5")]
    [InlineData("tap Panel/Close, wait 0.5, tap Things, wait 1, tap CellCar/Child/Change, wait 1")]
    public void A_toy_can_be_edited_after_leaving_the_explanation_why_it_cannot_be_shared(string leave)
    {
        var size = Toy.LocalScale.X;
        // An entry for the car among the uploaded things makes the editor offer Why, the
        // explanation that this toy cannot be shared.
        UploadedObjectLibrary.AddToLibrary("Car", "17", null, isScene: false);
        room.Play($"tap CellCar/Child/Change, wait 1, tap Enough, wait 0.5, tap Why, wait 0.5, {leave}, tap Larger, tap Done, wait 1");
        Assert.Equal(size * 1.2f, Toy.LocalScale.X, 0.01f);
        Assert.Empty(room.Problems);
    }

    /// <summary>A shelf is larger than the editing mat, and its photo has many pixels.</summary>
    [Fact]
    public void Furniture_keeps_its_size_in_the_editor_and_pinching_scales_from_that_size()
    {
        var shelf = ToyMaking.Make(
            Picture.FromPixels(900, 600, Enumerable.Repeat(new Pixel(150, 90, 60), 540_000).ToArray()), "Shelf1", DiyObjectType.Shelf);
        var size = shelf.Get<Collider>()!.Bounds.Size;
        // Makes sure that the shelf really is large. With a small one the test would pass without
        // proving anything.
        Assert.InRange(size.X, 3, 7);
        // The editor is opened directly for the shelf, without going through its button in the
        // catalogue.
        Scenes.First<DIYObjectEditor>()!.Init(DiyObjectType.Shelf, shelf.Name, null, default);
        room.Play("wait 1, tap Enough, wait 0.5, tap Done, wait 1");
        Assert.Equal(size.X, shelf.Get<Collider>()!.Bounds.Size.X, 0.01f);

        // The factor must apply to the present size: a shelf 5 wide becomes 4.5, whatever scale
        // the editor used to show it.
        shelf.Add<PinchScale>().Scale(0.9f);
        Assert.Equal(size.X * 0.9f, shelf.Get<Collider>()!.Bounds.Size.X, 0.01f);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Closing_the_editor_discards_changes_and_deleting_removes_the_toy_everywhere()
    {
        var size = Toy.LocalScale;
        room.Play("tap CellCar/Child/Change, wait 1, tap Enough, wait 0.5, tap Larger, key Escape, wait 1");
        // Escape leaves without saving, so the size must be exactly the old one, with no
        // tolerance.
        Assert.Equal(size, Toy.LocalScale);

        room.Play("tap Things, wait 1, tap CellCar/Child/Change, wait 1, tap Forget, wait 1, tap Farewell/Sheet/Panel/Yes, wait 1");
        // GetClones may return null once the toy has been forgotten, which counts as no clones
        // here.
        Assert.Empty(
            DIYObjectLibrary.Instance!.GetClones(DiyObjectType.Draggable, name)?.Where(static toy =>
                toy is { IsDestroyed: false, Active: true }) ?? []);
        Assert.Null(ObjectPicker.ObjectInstance!.GetOwnButton(name));
        Assert.Null(Scenes.First<Interactable>());
        // The catalogue is opened once more because a leftover of the deleted toy could cause a
        // complaint only when the list is shown.
        room.Play("tap Things, wait 1");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void The_frame_of_a_drawing_turns_with_the_drawing_and_can_be_touched()
    {
        var drawing = ToyMaking.Make(Picture.FromPixels(60, 40, new Pixel[2400]), "Cat", DiyObjectType.StaticBG);
        PhotoShape.Rotate(drawing, 30);
        Assert.All(drawing.AllBelow<Sprite>(), static part => Assert.Equal(30, part.Object.Angle, 0.01f));
        // The point lies at 0.45 of a part's height above its centre, just inside the upper edge:
        // 0.9 up for a part 2 high, whose edge is at 1. A touch box that did not follow the turned
        // frame could miss it.
        Assert.All(
            drawing.AllBelow<Sprite>(),
            part => Assert.True(drawing.Get<Box>()!.Contains(part.Bounds.Center + new Vector2(0, part.Bounds.Size.Y * 0.45f))));
    }

    [Fact]
    public void Pinching_resizes_a_toy_in_the_editor()
    {
        var size = Toy.LocalScale.X;
        room.Play("tap CellCar/Child/Change, wait 1, tap Enough, wait 0.5, pinch 1.3, wait 0.5, tap Done, wait 1");

        Assert.InRange(Toy.LocalScale.X, size * 1.2f, size * 1.4f);
        Assert.Empty(room.Problems);
    }

    /// <summary>Children hold a tablet with a thumb on the screen. It moves a little between two visits of the editor.</summary>
    [Fact]
    public void A_toy_keeps_its_size_when_its_editor_is_opened_again_while_a_thumb_rests_on_the_screen()
    {
        var size = Toy.LocalScale.X;
        room.Play("tap CellCar/Child/Change, wait 1, tap Enough, wait 0.5");
        // The thumb rests at 300 now and at 302 on the next visit. If the editor took this shift
        // together with the tapping finger for a pinch, the size would change.
        Tap("Panel/Done", thumb: 300);
        room.Play("tap Things, wait 1");
        Tap("CellCar/Child/Change", thumb: 302);
        Tap("Panel/Done", thumb: 302);
        Assert.Equal(size, Toy.LocalScale.X, 0.001f);

        void Tap(string button, float thumb)
        {
            var control = TouchTargets.FindControls().Find(control => control.Object.Path.EndsWith(button, StringComparison.Ordinal))!;
            // The middle of the button is a point in the world, while taps are given in screen
            // coordinates, so it is converted first.
            room.TapWhileOtherFingerRests(Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(control.Object)), new Vector2(20, thumb));
        }
    }

    [Theory]
    [InlineData("tap Forget")]
    [InlineData("tap Rename")]
    [InlineData("tap Panel/Help")]
    public void Pinching_resizes_a_toy_only_while_nothing_is_in_front_of_it(string cover)
    {
        var size = Toy.LocalScale.X;
        // This pinch happens while something covers the toy and must be ignored. Only the later
        // one of 1.2 may count; together they would give 1.8, far outside the range.
        room.Play($"tap CellCar/Child/Change, wait 1, tap Enough, wait 0.5, {cover}, wait 1, pinch 1.5, wait 0.5");
        room.Play("key Escape, wait 0.5, pinch 1.2, wait 0.5, tap Done, wait 1");
        Assert.InRange(Toy.LocalScale.X, size * 1.1f, size * 1.3f);
    }

    /// <summary>If one finger leaves before the other, the gesture ends without a last report.</summary>
    [Theory]
    [InlineData("tap Done", 0.05f, 0.9f)] // never too small to be found again
    [InlineData("tap Undo, wait 0.1, tap Done", 1.05f, 1.15f)]
    public void A_pinch_without_an_end_event_is_saved_and_can_be_undone(string end, float min, float max)
    {
        var size = Toy.LocalScale.X;
        room.Play("tap CellCar/Child/Change, wait 1, tap Enough, wait 0.5, pinch 1.1, wait 0.5");
        // Scaling directly, after a finished pinch of 1.1, imitates a gesture whose end is never
        // reported. Without a lower limit the toy would shrink to about 0.0011 of its size. Undo
        // must take back just this step and return to about 1.1, not to 1.
        Scenes.First<TransformationPlugin>()!.ScaleObject(0.001f);
        room.Play($"wait 0.1, {end}, wait 1");
        Assert.InRange(Toy.LocalScale.X, size * min, size * max);
        Assert.Empty(room.Problems);
    }
}
