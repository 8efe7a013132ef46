/*
 * Checks how sprites and interface images reach the screen: placement, mirroring, tint,
 * nine-slices, tiles, masks, outlines and fading. The tests draw a frame through the fixture and
 * compare colours at chosen world points, mostly just inside and outside an expected edge. At 20
 * pixels to a unit, 0.05 units are one pixel, which explains many of the small offsets. Pictures
 * made from pixels are centred on their position, while art from an ArtFolder stands on it. On a
 * canvas, 108 interface units are one world unit.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using SkiaSharp;
using static Engine.Tests.Drawing.DrawingFixture;

namespace Engine.Tests.Drawing;

public sealed class SpriteTests : IDisposable
{
    /// <summary>A blue square with a red border 10 units wide, to be stretched as a nine-slice.</summary>
    private static readonly string Card = ArtFolder.MakeSvg(100, 100, """
        <!-- nine-slice 20 20 20 20 -->
        <rect width="100" height="100" fill="#F00"/>
        <rect x="10" y="10" width="80" height="80" fill="#00F"/>
        """);

    private readonly DrawingFixture fixture = new();

    /// <summary>
    /// The corner is where the picture's upper right corner ends up. With the pivot at (50, 50),
    /// 0.5 units from the left and the top, it would be at (1.5, 0.5), and mirroring both ways
    /// turns it to (-1.5, -0.5).
    /// </summary>
    [Theory]
    [InlineData(null, null, false, false, 0, 0, 1, 1)] // a photo's pivot is its middle
    [InlineData(0, 200, false, false, 0, 0, 2, 2)] // the pivot is measured from the picture's top left
    [InlineData(0, 200, true, false, 0, 0, -2, 2)] // mirroring leaves the pivot where it is
    [InlineData(0, 200, false, true, 0, 0, 2, -2)]
    [InlineData(50, 50, true, true, 0, 0, -1.5f, -0.5f)]
    public void Sprites_are_placed_and_mirrored_around_their_pivot(
        int? pivotX, int? pivotY, bool flipX, bool flipY, float x, float y, float cornerX, float cornerY)
    {
        // Only the upper right quarter is red.
        var pixels = Enumerable.Range(0, 200 * 200).Select(i => (i % 200 >= 100 && i / 200 >= 100 ? Red : Blue).ToPixel()).ToArray();
        var sprite = new SceneObject("Photo") { Position = new Vector3(x, y, 0) }.Add<Sprite>(sprite =>
            sprite.Picture = Picture.FromPixels(200, 200, pixels));
        sprite.FlipX = flipX;
        sprite.FlipY = flipY;
        if (pivotX is { } across && pivotY is { } down) sprite.Pivot = new Vector2(across, down);

        fixture.Draw();

        // Points from the red corner to the inside of the sprite, so the same offsets work for
        // each way of mirroring.
        var inwards = new Vector2(flipX ? 1 : -1, flipY ? 1 : -1);
        AssertColor(Red, fixture.ColorAt(cornerX + inwards.X * 0.1f, cornerY + inwards.Y * 0.1f));
        // The red quarter is 1 unit wide, so 0.9 is still within it and 1.1, below, is already
        // blue.
        AssertColor(Red, fixture.ColorAt(cornerX + inwards.X * 0.9f, cornerY + inwards.Y * 0.9f));
        AssertColor(Blue, fixture.ColorAt(cornerX + inwards.X * 1.1f, cornerY + inwards.Y * 0.1f));
        AssertColor(Background, fixture.ColorAt(cornerX - inwards.X * 0.1f, cornerY - inwards.Y * 0.1f));
        // The size is compared with a tolerance, because mirroring and moving can leave rounding
        // errors.
        Assert.True(sprite.Bounds.Contains(new Vector2(cornerX, cornerY)) && Vector2.Distance(sprite.Bounds.Size, new Vector2(2)) < 1e-4f);
    }

    [Fact]
    public void Sprites_are_tinted_and_follow_the_rotation_and_scale_of_their_object()
    {
        var table = new SceneObject("Table") { Position = new Vector3(4, 0, 0), LocalScale = new Vector3(2, 1, 0) };
        var cloth = AddSquare(Background, 0, 0, on: table, width: 100);
        // AddSquare sets the position in the world, so the cloth has to be moved to the table's
        // origin.
        cloth.Object.LocalPosition = default;
        // The cloth turns first and is then stretched by the table, so it covers 3 to 5 across and
        // only 0.5 up and down.
        cloth.Object.LocalAngle = 90;
        cloth.Tint = new Color(1, 0.5f, 0, 0.5f);

        fixture.Draw();

        // Half of the tint over white gives 1, 0.5 * 0.5 + 0.5 = 0.75 and 0.5.
        AssertColor(new Color(1, 0.75f, 0.5f), fixture.ColorAt(4.9f, 0));
        AssertColor(Background, fixture.ColorAt(4, 0.6f));
    }

    [Fact]
    public void Nine_slice_pictures_keep_their_edge_width_when_stretched()
    {
        using var art = new ArtFolder(("card", Card));
        // The border should stay 0.1 units wide, or 2 pixels. If it were stretched with the
        // picture, it would be 1 unit wide at the sides and 0.4 at the top, and the points tested
        // as blue would be red.
        AddSprite(art.Picture("card"), new Vector2(10, 4));

        fixture.Draw();

        foreach (var (x, y, color) in new[]
        {
            (-4.97f, 0.03f, Red), (-4.8f, 0.5f, Blue), (4.8f, 3.7f, Blue), (4.97f, 3.97f, Red), (0, 3.97f, Red), (0, 3.7f, Blue)
        })
            AssertColor(color, fixture.ColorAt(x, y));
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(5, true)]
    public void The_edge_scale_of_an_interface_image_widens_its_nine_slice_edges(float edgeScale, bool isWide)
    {
        using var art = new ArtFolder(("card", Card));
        AddImage(art.Picture("card"), new Vector2(864)).EdgeScale = edgeScale; // 8 units of the world

        fixture.Draw();

        AssertColor(Red, fixture.ColorAt(-3.95f, 0));
        // This point is 0.3 units from the edge. The border is about 0.1 wide at a scale of 1 and
        // about 0.5 at 5.
        AssertColor(isWide ? Red : Blue, fixture.ColorAt(-3.7f, 0));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_interface_image_keeps_its_proportions_or_fills_its_frame(bool keepsAspectRatio)
    {
        AddImage(MakePicture(Red), new Vector2(864, 216)).KeepsAspectRatio = keepsAspectRatio; // 8 units wide, 2 high

        fixture.Draw();

        AssertColor(Red, fixture.ColorAt(0.9f, 0.9f));
        // A square picture that keeps its proportions is limited by the height of 2 and ends at x
        // = 1, while a filled frame reaches 4.
        AssertColor(keepsAspectRatio ? Background : Red, fixture.ColorAt(3, 0));
    }

    [Fact]
    public void An_image_that_covers_its_frame_shows_the_middle_of_its_picture()
    {
        var parts = new[] { Red, Green, Blue }.Select(
            (color, i) => new PicturePart(MakePicture(color), new Vector2(100 * i, 0), Color.White));
        var wide = Picture.FromParts(new Vector2(300, 100), [.. parts]);
        // To cover 2 by 2 units, the picture grows to 6 by 2, of which only the green middle third
        // fits the frame.
        AddImage(wide, new Vector2(216)).CoversFrame = true; // 2 units wide and high

        fixture.Draw();

        foreach (var corner in (float[])[-0.9f, 0.9f]) AssertColor(Green, fixture.ColorAt(corner, corner));
        // Without clipping, the blue part would show here.
        AssertColor(Background, fixture.ColorAt(1.2f, 0));
    }

    [Fact]
    public void Tiles_start_at_the_lower_left_and_meet_without_seams()
    {
        // The blue area reaches over the edge of the drawing, so that its own smoothed edge can't
        // cause a seam. The dot's middle is 15 units from the left and the bottom.
        var blueWithRedDot = ArtFolder.MakeSvg(70, 70, """
            <rect x="-1" y="-1" width="72" height="72" fill="#00F"/>
            <rect x="10" y="50" width="10" height="10" fill="#F00"/>
            """);
        using var art = new ArtFolder(("wall", blueWithRedDot));
        // A tile is 0.7 units wide, so 4.33 columns and 2.43 rows fit, and the last ones are cut
        // off.
        AddSprite(art.Picture("wall"), new Vector2(3.03f, 1.7f));

        var drawn = fixture.Draw();

        for (var row = 0; row < 3; row++)
        {
            // The left edge is at -3.03 / 2 = -1.515. The high tolerance is for the dot, which is
            // only 2 pixels wide.
            for (var column = 0; column < 4; column++)
                AssertColor(Red, fixture.ColorAt(-1.515f + column * 0.7f + 0.15f, row * 0.7f + 0.15f), 60);
        }
        AssertColor(Blue, fixture.ColorAt(1.45f, 1.6f));
        AssertColor(Background, fixture.ColorAt(1.58f, 0.5f));
        AssertColor(Background, fixture.ColorAt(0, 1.78f));
        // The background mustn't show through where tiles meet.
        var left = 200 - 29;
        var right = 200 + 29;
        var top = 100 - 33;
        var bottom = 100 - 1;
        // The ranges stop short of the sprite's outer edges, which may mix with the background.
        // Inside, neither red nor blue has any green, so a green value can only come from the
        // white behind.
        for (var y = top; y < bottom; y++)
            for (var x = left; x < right; x++) Assert.True(drawn.GetPixel(x, y).Green < 8, $"A seam at {x}, {y}");
    }

    /// <summary>
    /// These offsets are fractions of a pixel, 0.01 being a fifth of one, so the edges fall between
    /// pixels. Reading past a tile's edge would then bring in blue at the top or red at the bottom.
    /// </summary>
    [Theory]
    [InlineData(-0.03f)]
    [InlineData(-0.01f)]
    [InlineData(0.01f)]
    public void A_single_row_of_tiles_shows_no_edges_of_neighbouring_tiles(float bottom)
    {
        var redAboveBlue = ArtFolder.MakeSvg(200, 44, """
            <rect x="-1" width="202" height="22" fill="#F00"/>
            <rect x="-1" y="22" width="202" height="22" fill="#00F"/>
            """);
        using var art = new ArtFolder(("skirting", redAboveBlue));
        // The height is exactly one tile, and the width three.
        AddSprite(art.Picture("skirting"), new Vector2(6, 0.44f), y: bottom);

        var drawn = fixture.Draw();

        var rows = Enumerable.Range(0, drawn.Height).Select(y => drawn.GetPixel(200, y))
            .Where(static dot => dot != SKColors.White).ToArray();
        // The first and last coloured pixels must be nearly pure, so neither the opposite edge nor
        // the background may be mixed in.
        Assert.True(rows[0] is { Red: > 240, Blue: < 16 } && rows[^1] is { Red: < 16, Blue: > 240 }, $"From {rows[0]} to {rows[^1]}");
    }

    [Theory]
    [InlineData("")]
    [InlineData("<!-- nine-slice 9 9 9 9 -->")]
    public void Single_colour_pictures_need_no_texture_and_meet_without_a_seam(string nineSlice)
    {
        var halfTransparentRed = ArtFolder.MakeSvg(41, 41, $"""{nineSlice}<path d="M0 0H41V41H0z" fill="#F00" fill-opacity=".5"/>""");
        using var art = new ArtFolder(("shade", halfTransparentRed));
        var canvas = new SceneObject("Canvas").Add<Canvas>().Object;
        // The shades cover -540 to 0 and 0 to 756 interface units, which is -5 to 0 and 0 to 7 in
        // the world.
        foreach (var (at, width) in new[] { (-540f, 540f), (0, 756) })
        {
            var shade = new SceneObject("Shade", canvas);
            Frame.Of(shade).Place("middle", new Vector2(at + width / 2, 0), new Vector2(width, 1080));
            shade.Add<Image>(image =>
            {
                image.Picture = art.Picture("shade");
                // Otherwise the square picture would not fill its frame, and the shades wouldn't
                // meet.
                image.KeepsAspectRatio = false;
            });
        }

        fixture.Draw();

        // Looks at each pixel from the left edge of one sprite to the right edge of the other.
        for (var pixel = -99; pixel < 140; pixel++) AssertColor(new Color(1, 0.5f, 0.5f), fixture.ColorAt((pixel + 0.5f) / 20, 0));
        // A picture of one colour can be drawn as a plain area, with or without nine-slice edges.
        Assert.Equal(0, Renderer.TextureBytes);
    }

    [Fact]
    public void Single_colour_sprites_that_meet_within_a_pixel_leave_no_gap()
    {
        using var art = new ArtFolder(("wall", ArtFolder.MakeSvg(160, 160, """<rect width="160" height="160" fill="#00F"/>""")));
        // The two sprites meet two fifths of a pixel above the middle.
        foreach (var bottom in new[] { 0.02f, -1.98f }) AddSprite(art.Picture("wall"), new Vector2(6, 2), y: bottom);

        fixture.Draw();

        // If each edge were smoothed, the sprites would cover 0.6 and 0.4 of the shared pixel, and
        // 0.4 * 0.6 = 0.24 of the white background would show through, far beyond the tolerance.
        for (var pixel = -30; pixel < 30; pixel++) AssertColor(Blue, fixture.ColorAt(0, (pixel + 0.5f) / 20));
    }

    [Fact]
    public void Masked_sprites_are_drawn_only_inside_or_outside_masks()
    {
        AddSquare(Red, -5).Masks = MaskInteraction.Inside;
        AddSquare(Blue, 5).Masks = MaskInteraction.Outside;
        AddSquare(Green).Masks = MaskInteraction.Inside; // no mask near it
        // This mask covers -6.5 to -5.5 and the next one -4.25 to -3.75. The red sprite must show
        // in both, but not between them.
        AddMask(-6, 1, null);
        AddMask(-4, 0.5f, null);
        AddMask(5, 1, MakePicture(Background, 50, 50));

        fixture.Draw();

        AssertColor(Red, fixture.ColorAt(-5.8f, 0.3f));
        AssertColor(Red, fixture.ColorAt(-4.1f, 0));
        AssertColor(Background, fixture.ColorAt(-5, 0));
        // A sprite that is only visible inside masks is hidden completely where there is none.
        AssertColor(Background, fixture.ColorAt(0, 0));
        AssertColor(Background, fixture.ColorAt(5, 0));
        // The mask ends at 0.5, so the blue sprite shows again above it.
        AssertColor(Blue, fixture.ColorAt(5, 0.7f));
        AssertColor(Blue, fixture.ColorAt(4.2f, 0));
    }

    [Fact]
    public void A_highlighted_sprite_has_a_glowing_outline()
    {
        var cake = AddSquare(Red);
        cake.Highlight = Green;

        fixture.Draw();
        // Just over half a pixel outside the sprite. The tolerance is high because the glow is not
        // a solid colour.
        AssertColor(Green, fixture.ColorAt(-1.03f, 0), 40);
        AssertColor(Green, fixture.ColorAt(0, 1.03f), 40);
        AssertColor(Red, fixture.ColorAt(0, 0));
        // At 3 pixels from the edge, the outline must have ended.
        AssertColor(Background, fixture.ColorAt(-1.15f, 0));

        cake.Highlight = null;
        fixture.Draw();
        AssertColor(Background, fixture.ColorAt(-1.03f, 0));
    }

    [Fact]
    public void Sprites_that_fade_as_a_group_do_not_show_through_each_other()
    {
        var panel = new SceneObject("Panel").Add<Fade>();
        AddSquare(Blue, on: panel.Object);
        AddSquare(Red, on: panel.Object, width: 100);
        var inner = AddSquare(Green, 3, on: new SceneObject("Inner", panel.Object).Add<Fade>(fade => fade.Alpha = 0.5f).Object);

        panel.Alpha = 0.5f;
        fixture.Draw();
        // The group is drawn as a whole and then faded. If red and blue were faded one by one,
        // blue would shine through and give (0.75, 0.25, 0.5).
        AssertColor(new Color(1, 0.5f, 0.5f), fixture.ColorAt(0, 0));
        AssertColor(new Color(0.5f, 0.5f, 1), fixture.ColorAt(0.8f, 0));
        // Nested fades multiply, so 0.5 * 0.5 = 0.25 of the green remains over white.
        AssertColor(new Color(0.75f, 1, 0.75f), fixture.ColorAt(3, 0));

        panel.Alpha = 0;
        fixture.Draw();
        AssertColor(Background, fixture.ColorAt(0, 0));

        panel.Alpha = 1;
        fixture.Draw();
        AssertColor(Red, fixture.ColorAt(0, 0));
        AssertColor(new Color(0.5f, 1, 0.5f), fixture.ColorAt(3, 0));
        // Fading a group must leave the alpha of its sprites as it was set.
        Assert.Equal(1, inner.Alpha);

        // A duotone colours by brightness, also where parts of the panel have an alpha of their own.
        panel.Duotone = new Duotone(new Color(0, 0.2f, 0), Color.White);
        fixture.Draw();
        // Red has a brightness of about 0.3, which picks a colour between the two: green is 0.2 +
        // 0.3 * 0.8 = 0.44.
        AssertColor(new Color(0.3f, 0.44f, 0.3f), fixture.ColorAt(0, 0));
        // Green has a brightness of about 0.59, which gives (0.59, 0.672, 0.59). The inner fade
        // then mixes it half and half with white.
        AssertColor(new Color(0.795f, 0.836f, 0.795f), fixture.ColorAt(3, 0));
    }

    public void Dispose() => fixture.Dispose();

    /// <summary>
    /// Without a picture, the mask is a plain square of the given size.
    /// </summary>
    private static void AddMask(float x, float size, Picture? picture) =>
        new SceneObject("Mask") { Position = new Vector3(x, 0, 0) }.Add<Mask>(mask =>
        {
            mask.Picture = picture;
            mask.Size = new Vector2(size);
        });
}
