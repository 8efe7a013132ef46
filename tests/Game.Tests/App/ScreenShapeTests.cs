using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Game.App;

namespace Game.Tests.App;

public sealed class ScreenShapeTests
{
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Far": { "at": [100, 0] },
            "#Note": { "AspectRatioReposition": { "condition": "GreaterThan", "position": "#Far" }, "AspectRatioScaler": { "condition": "LessThan", "thresholdAspectRatio": 1.5, "scaleFactor": 2 } },
            "#List": { "anchor": "fill", "size": [-100, -100], "IpadUIAdjuster": { "gameObjectsToAdjust": ["#List"], "targetValue": 20 } },
            "#Book": { "Grid": {}, "GridSizeScaler": { "canvasScaler": "#Screen", "isFullScreenCell": true }, "#Page": { "Image": {} } }
          }
        }
        """;

    [Theory]
    [InlineData(2400, 1080, AspectRatioHandler.aspectRatios.iphone, true, 1, 50)]
    [InlineData(2160, 1080, AspectRatioHandler.aspectRatios.eighteen, false, 1, 50)]
    [InlineData(1920, 1080, AspectRatioHandler.aspectRatios.sixteen, false, 1, 50)]
    [InlineData(1500, 1000, AspectRatioHandler.aspectRatios.sixteen, false, 1, 50)]
    [InlineData(2048, 1536, AspectRatioHandler.aspectRatios.ipad, false, 2, 20)]
    public void The_interface_suits_the_screen(int width, int height, AspectRatioHandler.aspectRatios shape, bool isMoved, float scale, float margin)
    {
        using var game = new SmallGame(Scene, size: new Vector2(width, height));
        Assert.Equal(shape, AspectRatioHandler.GetCurrentAspectRatio());
        var note = game.Get<AspectRatioScaler>().Object;
        Assert.Equal((isMoved ? 100 : 0, scale), (MathF.Round(Frame.Of(note).Position.X), note.LocalScale.X));
        Assert.Equal(margin, Frame.Of(game.Get<IpadUIAdjuster>().Object).LowerLeft.X, 0.01);
        Assert.Equal(1080f * width / height, Frame.Of(game.Get<Image>("Page").Object).Size.X, 0.5);
    }

    [Fact]
    public void A_threshold_never_shrinks()
    {
        using var game = new SmallGame(Scene);
        Assert.True(Screen.Dpi < 150); // where nobody says otherwise
        EventSystemDragger.SetPixelDragThreshold(10);
        Assert.Equal(10, PointerEvents.DragThreshold);
    }
}
