/*
 * Checks that interface layout, animators and the drag threshold suit the shape and density of the
 * screen. Most tests start a small scene at a given size and read the resulting frames, scales or
 * paddings. One resizes a running game instead, since the components have to follow a change and
 * also undo their earlier adjustments.
 */
using System.Globalization;
using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Game.App.Screens;
using Game.App.Touch;

namespace Game.Tests.App;

public sealed class ScreenShapeTests
{
    /// <summary>
    /// The note moves to x = 100 on wide screens and doubles in size below a ratio of 1.5. The list
    /// is 100 smaller than its parent, which leaves a margin of 50 on each side until the tablet
    /// rule sets 20. The page fills a cell as large as the screen.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Far": { "at": [100, 0] },
            "#Note": {
              "AspectRatioReposition": { "condition": "GreaterThan", "position": "#Far" },
              "AspectRatioScaler": { "condition": "LessThan", "thresholdAspectRatio": 1.5, "scaleFactor": 2 }
            },
            "#List": { "anchor": "fill", "size": [-100, -100], "IpadUIAdjuster": { "gameObjectsToAdjust": ["#List"], "targetValue": 20 } },
            "#Book": { "Grid": {}, "GridSizeScaler": { "canvasScaler": "#Screen", "isFullScreenCell": true }, "#Page": { "Image": {} } }
          }
        }
        """;

    /// <summary>
    /// The rows sit on the limits: 2160 x 1080 is exactly 2 and isn't moved, while 2400 x 1080
    /// (2.22) is. 1500 x 1000 is exactly 1.5 and keeps its scale, while 2048 x 1536 (1.33) is
    /// doubled.
    /// </summary>
    [Theory]
    [InlineData(2400, 1080, AspectRatioHandler.aspectRatios.iphone, true, 1, 50)]
    [InlineData(2160, 1080, AspectRatioHandler.aspectRatios.eighteen, false, 1, 50)]
    [InlineData(1920, 1080, AspectRatioHandler.aspectRatios.sixteen, false, 1, 50)]
    [InlineData(1500, 1000, AspectRatioHandler.aspectRatios.sixteen, false, 1, 50)]
    [InlineData(2048, 1536, AspectRatioHandler.aspectRatios.ipad, false, 2, 20)]
    public void Interface_positions_and_sizes_depend_on_the_aspect_ratio(
        int width, int height, AspectRatioHandler.aspectRatios shape, bool isMoved, float scale, float margin)
    {
        using var game = new SmallGame(Scene, size: new Vector2(width, height));
        Assert.Equal(shape, AspectRatioHandler.GetCurrentAspectRatio());
        var note = game.Get<AspectRatioScaler>().Object;
        Assert.Equal((isMoved ? 100 : 0, scale), (MathF.Round(Frame.Of(note).Position.X), note.LocalScale.X));
        Assert.Equal(margin, Frame.Of(game.Get<IpadUIAdjuster>().Object).LowerLeft.X, 0.01);
        // The interface is 1080 units high on any of these screens, so its width follows from the
        // ratio: 2048 x 1536 gives 1080 * 2048 / 1536 = 1440.
        Assert.Equal(1080f * width / height, Frame.Of(game.Get<Image>("Page").Object).Size.X, 0.5);
    }

    [Fact]
    public void Interface_positions_and_sizes_adapt_when_the_window_is_resized()
    {
        using var game = new SmallGame(Scene);
        var note = game.Get<AspectRatioScaler>().Object;
        // The order matters. 2600 after 2400 shows that the note isn't moved a second time, 1440
        // (ratio 1.33) that it returns to 0 and grows, and 1920 that the scale goes back to 1.
        foreach (var (width, position, scale) in ((int, float, float)[])[(2400, 100, 1), (2600, 100, 1), (1440, 0, 2), (1920, 0, 1)])
        {
            game.Resize(new Vector2(width, 1080));
            game.RunFrames();
            Assert.Equal((position, scale), (MathF.Round(Frame.Of(note).Position.X), note.LocalScale.X));
        }
    }

    /// <summary>
    /// The last two rows differ only in the tablet scale: 0.5 halves the cell from 200 to 100 and
    /// adds padding at the top, while 1 leaves both alone.
    /// </summary>
    [Theory]
    [InlineData(2400, 1080, 1, 210, 0, 200)]
    [InlineData(2340, 1080, 1, 170, 0, 200)]
    [InlineData(2160, 1080, 1, 440, 0, 200)]
    [InlineData(1920, 1080, 1, 269, 0, 200)]
    [InlineData(1600, 1000, 1, 135, 0, 200)]
    [InlineData(2048, 1536, 1, 319, 0, 200)]
    [InlineData(2048, 1536, 0.5f, 140, 72, 100)]
    public void The_layout_of_the_scenes_menu_depends_on_the_aspect_ratio(
        int width, int height, float tabletScale, float left, float top, float cell)
    {
        // The invariant culture writes 0.5 with a point. A comma, as in many languages, would
        // break the JSON.
        var menu = $$"""
            {
              "extends": "stage",
              "#Screen": {
                "#Menu": {
                  "Grid": { "cell": [200, 200], "spacing": [10, 10] },
                  "ScenesMenuContentManager": {
                    "content": "#Menu", "iPadButtonScaleSize": {{tabletScale.ToString(CultureInfo.InvariantCulture)}}
                  }
                }
              }
            }
            """;
        using var game = new SmallGame(menu, size: new Vector2(width, height));
        var grid = game.Get<Grid>();
        Assert.Equal((left, top, cell), (grid.Padding.Left, grid.Padding.Top, grid.Cell.X));
    }

    [Theory]
    [InlineData(1920, 1080, "Button")]
    [InlineData(2048, 1536, "Dot")]
    public void An_object_can_use_a_different_animator_controller_on_tablets(int width, int height, string controller)
    {
        const string shape = """
            {
              "#Camera": { "Camera": {} },
              "#Thing": { "Animator": {}, "AspectRatioAnimatorFix": { "baseController": "Button", "ipadController": "Dot" } }
            }
            """;
        using var town = new FullGame(new Vector2(width, height), ("scenes/Shape.json", shape));
        town.Play("scene Shape");
        // Single also makes sure that the tablet controller replaces the base one instead of
        // joining it.
        Assert.Equal(controller, Assert.Single(FullGame.Get<AspectRatioAnimatorFix>().Get<Animator>()!.Controllers).Name);
    }

    [Fact]
    public void The_drag_threshold_is_not_reduced_on_screens_with_low_density()
    {
        using var game = new SmallGame(Scene);
        // Makes sure that this machine really has the low density the test is about. Otherwise the
        // threshold could rightly differ from 10.
        Assert.True(Screen.Dpi < 150); // the density that is assumed when the system reports none
        EventSystemDragger.SetPixelDragThreshold(10);
        Assert.Equal(10, PointerEvents.DragThreshold);
    }
}
