/*
 * Checks how cameras convert between world and screen, which camera is the main one, how several
 * share one picture through order and layers, and what a capture contains. xUnit makes a new
 * instance for each test, so each starts with its own fixture, whose camera sees 20 by 10 units on
 * 400 by 200 pixels. A test adds objects, draws, and then reads colours back, so ColorAt needs an
 * earlier Draw.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using static Engine.Tests.Drawing.DrawingFixture;

namespace Engine.Tests.Drawing;

public sealed class CameraTests : IDisposable
{
    private readonly DrawingFixture fixture = new();

    [Fact]
    public void Screen_and_world_coordinates_match_the_drawn_picture()
    {
        // Half the visible height, so 5 units fill 200 pixels, at 40 pixels to a unit.
        fixture.Camera.Size = 2.5f;
        fixture.Camera.Object.Position = new Vector3(3, 1, -10);
        AddSquare(Red, 4, 2);
        var drawn = fixture.Draw();

        Assert.Equal(new Bounds(new Vector2(-2, -1.5f), new Vector2(8, 3.5f)), fixture.Camera.View);
        Assert.Equal(new Vector2(-2, 3.5f), fixture.Camera.ScreenToWorld(new Vector2(0, 200)));
        // From the view's lower left corner at (-2, -1.5), the point is (6, 3.5) units away, which
        // times 40 is (240, 140).
        Assert.Equal(0, Vector2.Distance(new Vector2(240, 140), fixture.Camera.WorldToScreen(new Vector2(4, 2))), 1e-3f);
        // Bitmaps count rows from the top but screen coordinates from the bottom, so 140 becomes
        // row 200 - 140 = 60.
        Assert.Equal(255, drawn.GetPixel(240, 60).Red);
        Assert.Equal(0, drawn.GetPixel(240, 60).Green);
        // The square reaches 1 unit or 40 pixels to the right of its middle, so the 41st shows the
        // white background.
        Assert.Equal(255, drawn.GetPixel(240 + 41, 60).Green);
    }

    [Fact]
    public void The_main_camera_is_the_first_active_camera()
    {
        var second = new SceneObject("Second").Add<Camera>();
        Assert.Same(fixture.Camera, Camera.Main);
        // A camera drops out when its object is inactive as well as when it is itself disabled, as
        // below.
        fixture.Camera.Object.Active = false;
        Assert.Same(second, Camera.Main);
        second.Enabled = false;
        Assert.Null(Camera.Main);
        fixture.Draw(); // drawing without a camera mustn't fail
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 0)]
    public void Cameras_with_a_higher_order_draw_on_top(int order, int otherOrder)
    {
        SortingLayers.Set("World", "Photo");
        AddSquare(Red, layer: "World");
        AddSquare(Green, layer: "Photo");
        fixture.Camera.Order = order;
        fixture.Camera.Layers.Add("World");
        new SceneObject("Photographer") { Position = new Vector3(0, 0, -10) }.Add<Camera>(camera =>
        {
            camera.Order = otherOrder;
            camera.Layers.Add("Photo");
        });

        fixture.Draw();

        // Both squares lie at the same place, so the colour shows which camera drew last, whatever
        // the order of the layers.
        AssertColor(order < otherOrder ? Green : Red, fixture.ColorAt(0, 0));
    }

    [Fact]
    public void Each_camera_draws_only_its_own_layers()
    {
        SortingLayers.Set("World", "Photo");
        AddSquare(Red, layer: "World");
        AddSquare(Green, 50, layer: "Photo", width: 100);
        fixture.Camera.Layers.Add("World");
        // This camera looks at x = 50, so its green square lands in the middle of the screen, over
        // the main camera's red one.
        new SceneObject("Photographer") { Position = new Vector3(50, 0, -10) }.Add<Camera>(camera =>
        {
            camera.Order = 1;
            camera.Layers.Add("Photo");
        });

        fixture.Draw();

        AssertColor(Green, fixture.ColorAt(0, 0));
        // Green is 1 unit wide and red 2, so at 0.8 the first camera's picture must still be
        // visible.
        AssertColor(Red, fixture.ColorAt(0.8f, 0));
        AssertColor(Background, fixture.ColorAt(2, 0));
    }

    [Theory]
    [InlineData(40, 20)]
    [InlineData(800, 400)]
    public void A_camera_captures_part_of_the_world_at_any_resolution(int width, int height)
    {
        AddSquare(Red, 30, 0);
        // A transparent background lets the test tell empty parts of the photo from drawn ones.
        fixture.Camera.Background = default;

        // The captured area lies outside the camera's own view, which ends at x = 10.
        var photo = fixture.Camera.Capture(width, height, new Bounds(new Vector2(28, -1), new Vector2(32, 1)));

        Assert.Equal((width, height), (photo.Width, photo.Height));
        var pixels = photo.ReadPixels();
        Assert.Equal(new Pixel(255, 0, 0), pixels[height / 2 * width + width / 2]);
        // An eighth of the width is about x = 28.5, left of the square, which starts at 29.
        Assert.Equal(new Pixel(0, 0, 0, 0), pixels[height / 2 * width + width / 8]);
    }

    [Theory]
    [InlineData(false, SortingLayers.Front, false)]
    [InlineData(true, SortingLayers.Front, false)] // such as a banner
    [InlineData(true, SortingLayers.Default, true)] // such as letters on a toy
    public void A_capture_can_leave_out_the_interface_in_front_of_the_world(bool inWorld, string layer, bool isCaptured)
    {
        AddSquare(Red);
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>(canvas =>
        {
            canvas.InWorld = inWorld;
            canvas.Layer = layer;
            canvas.Order = 1;
        });
        var sign = new SceneObject("Sign", canvas);
        Frame.Of(sign).Place("middle", default, new Vector2(400));
        sign.Add<Image>(image => image.Picture = MakePicture(Blue));
        fixture.Draw();

        // Row 10, column 20 of 40 by 20 pixels is the middle, where the sign covers the red
        // square.
        Assert.Equal(Blue.ToPixel(), fixture.Camera.Capture(40, 20).ReadPixels()[10 * 40 + 20]);
        Assert.Equal((isCaptured ? Blue : Red).ToPixel(), fixture.Camera.Capture(40, 20, withInterface: false).ReadPixels()[10 * 40 + 20]);
    }

    public void Dispose() => fixture.Dispose();
}
