using System.Numerics;
using Engine.Platform;

namespace Engine.Tests.Platform;

public sealed class PlayAreaTests
{
    [Theory]
    [InlineData(1280, 720, 0, 0, 1280, 720)]
    [InlineData(1024, 768, 0, 0, 1024, 768)]
    [InlineData(500, 900, 0, 262, 500, 375)] // a tall window has borders above and below
    [InlineData(1500, 500, 150, 0, 1200, 500)] // a flat window has borders left and right
    [InlineData(3, 1, 0, 0, 2, 1)]
    public void The_whole_play_area_fits_into_a_window_of_any_shape(
        int width, int height, float x, float y, float gameWidth, float gameHeight)
    {
        var area = PlayArea.Within(new Vector2(width, height));
        Assert.Equal(new PlayArea(new Vector2(x, y), new Vector2(gameWidth, gameHeight)), area);
        Assert.Equal(Vector2.Zero, area.FromWindow(new Vector2(x, y + gameHeight)));
    }
}
