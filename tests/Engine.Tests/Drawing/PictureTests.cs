/*
 * Checks the life of a picture: making it from pixels, files, parts or art, loading it when
 * needed, changing and destroying it, and keeping its texture sharp and within a memory limit.
 * Most tests show pictures as sprites and read the drawn colours. Those about slow loading call
 * the renderer directly with waitsForPictures off, because fixture.Draw would wait for the
 * pictures and hide a late one. Pixel arrays start at the lower left, while the parts of a
 * composed picture are placed from its top left.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using SkiaSharp;
using static Engine.Tests.Drawing.DrawingFixture;

namespace Engine.Tests.Drawing;

public sealed class PictureTests : IDisposable
{
    private readonly DrawingFixture fixture = new();

    [Fact]
    public void Pictures_keep_every_pixel_including_the_colour_of_transparent_pixels()
    {
        // Row by row from the lower left; a transparent pixel keeps its colour.
        Pixel[] pixels = [new(1, 2, 3, 0), new(250, 128, 7, 1), new(9, 8, 7, 128), new(255, 0, 0), new(0, 255, 0), new(0, 0, 255)];
        var picture = Picture.FromPixels(3, 2, pixels);

        Assert.Equal(pixels, picture.ReadPixels());
        // PNG stores colour and alpha separately, so even the colour of invisible pixels has to
        // survive encoding and decoding.
        Assert.Equal(pixels, Picture.FromFile(picture.EncodePng())!.ReadPixels());
        Assert.Equal(new Vector2(3, 2), picture.Size);
        // The last argument is the number of pixels to a world unit. A size counts 100 to a unit,
        // so 3 pixels at 1000 give 3 * 100 / 1000 = 0.3.
        Assert.Equal(new Vector2(0.3f, 0.2f), Picture.FromPixels(3, 2, pixels, 1000).Size);
    }

    [Fact]
    public void Photos_are_turned_upright_according_to_their_metadata()
    {
        using var wide = new SKBitmap(40, 20);
        wide.Erase(SKColors.Blue);
        // The rectangle starts at the upper left, so the left half is red and the right half stays
        // blue.
        wide.Erase(SKColors.Red, SKRectI.Create(20, 20));
        using var jpeg = wide.Encode(SKEncodedImageFormat.Jpeg, 100);
        // The metadata that cameras write when held upright: the image's left side is its top.
        byte[] metadata = [0xFF, 0xE1, 0, 34, .. "Exif\0\0MM\0*\0\0\0\b"u8, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0, 0, 0, 0, 0];
        // A JPEG file starts with a two-byte marker, and the metadata has to come directly after
        // it.
        byte[] photo = [.. jpeg.Span[..2], .. metadata, .. jpeg.Span[2..]];

        var picture = Picture.FromFile(photo)!;

        Assert.Equal((20, 40), (picture.Width, picture.Height));
        var pixels = picture.ReadPixels();
        // Turned upright, the red left side is on top, so the first pixel, at the lower left, is
        // blue. The tolerance of 8 allows for lossy compression.
        AssertColor(Blue, pixels[0].ToColor(), 8);
        AssertColor(Red, pixels[^1].ToColor(), 8);
        // The longer side shrinks from 40 to 10, and the shorter one in proportion from 20 to 5.
        var smaller = Picture.FromFile(photo, maxSideLength: 10)!;
        Assert.Equal((5, 10), (smaller.Width, smaller.Height));
        AssertColor(Blue, smaller.ReadPixels()[0].ToColor(), 8);
    }

    /// <summary>
    /// Covers an empty file, one of an unknown kind, and one that is broken off after a PNG
    /// signature. Each letter is cast to one byte, as UTF-8 would turn the first letter of the
    /// signature into two.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("not a picture at all")]
    [InlineData("\u0089PNG\r\n\u001a\nbut then it ends")]
    public void Damaged_files_yield_no_picture(string bytes) =>
        Assert.Null(Picture.FromFile(bytes.Select(letter => (byte)letter).ToArray()));

    /// <summary>A player may have made thousands of toys, of which only a few are visible at a time.</summary>
    [Fact]
    public void A_picture_file_is_not_read_until_the_picture_is_visible()
    {
        // Prepending makes the array one pixel too long, so the range cuts it back to 99 * 50. The
        // odd first pixel also shows that reading from disk keeps the colour of transparent
        // pixels.
        var pixels = Enumerable.Repeat(Blue.ToPixel(), 99 * 50).Prepend(new Pixel(1, 2, 3, 0)).ToArray()[..(99 * 50)];
        var file = Picture.FromPixels(99, 50, pixels).EncodePng();
        var reads = 0;
        var photo = Picture.FromDisk(99, 50, () =>
        {
            // Counted atomically, so the number is right whichever thread calls this.
            Interlocked.Increment(ref reads);
            return file;
        });
        // The object is inactive from the start, so the picture is assigned but not visible.
        var sprite = new SceneObject("Photo") { Active = false }.Add<Sprite>(sprite => sprite.Picture = photo);
        fixture.Draw();
        Assert.Equal(0, reads);

        sprite.Object.Active = true;
        fixture.Draw();
        AssertColor(Blue, fixture.ColorAt(0.3f, 0.1f));
        AssertColor(Background, fixture.ColorAt(0.3f, 0.4f)); // photos are centred on their position
        Assert.Equal(pixels, photo.ReadPixels());

        file = []; // the drive was removed, and then the picture is needed at a larger size
        // A quarter of the size makes everything four times as large on the screen. The reader now
        // returns an empty file, so the sprite has to go on showing what was loaded before.
        fixture.Camera.Size /= 4;
        fixture.Draw();
        AssertColor(Blue, fixture.ColorAt(0.3f, 0.1f));
    }

    /// <summary>Otherwise the whole room would flash whenever a player tries another wallpaper.</summary>
    [Fact]
    public void A_wall_picture_appears_in_the_first_frame_even_from_a_slow_disk()
    {
        var file = MakePicture(Blue).EncodePng();
        var photo = Picture.FromDisk(100, 100, () =>
        {
            Thread.Sleep(50);
            return file;
        });
        // The photo is wrapped as a part of another picture, so the wait has to reach the parts
        // too.
        AddSprite(Picture.FromParts(photo.Size, [new PicturePart(photo, default, Color.White)]), new Vector2(8, 4));

        using var screen = new SKBitmap(400, 200);
        using var canvas = new SKCanvas(screen);
        Renderer.WorldRenderer.DrawScreen(canvas, waitsForPictures: false);

        // The sprite stands on its position and is 4 units high, so row 60, 2 units above the
        // middle of the screen, lies in its middle.
        Assert.Equal(SKColors.Blue, screen.GetPixel(200, 60));
    }

    /// <summary>On a slow computer, a screen would otherwise open in pieces.</summary>
    [Fact]
    public void A_screen_that_opens_shows_slow_pictures_in_its_first_frame()
    {
        var file = MakePicture(Blue).EncodePng();
        using var screen = new SKBitmap(400, 200);
        using var canvas = new SKCanvas(screen);
        // On a busy machine, a picture may take even longer than the frame waits, so there are several attempts.
        Assert.Contains(Enumerable.Range(0, 20), _ =>
        {
            // Each attempt needs a new picture, since one that an earlier attempt loaded would no
            // longer be slow.
            AddSprite(Picture.FromDisk(100, 100, () =>
            {
                Thread.Sleep(50);
                return file;
            }));
            Renderer.WaitForScreen();
            Renderer.WorldRenderer.DrawScreen(canvas, waitsForPictures: false);
            return !Renderer.HasMissingPictures;
        });
    }

    [Fact]
    public void A_picture_can_be_composed_of_other_pictures()
    {
        // A part's colour multiplies its picture, so white becomes blue. This picture is then
        // itself used as a part, which shows that parts can be nested.
        var corner = Picture.FromParts(new Vector2(50), [new PicturePart(MakePicture(Color.White, 50, 50), default, Blue)]);
        var picture = Picture.FromParts(
            new Vector2(100, 200),
            [
                new PicturePart(MakePicture(Red), new Vector2(0, 100), Color.White),
                new PicturePart(corner, new Vector2(50, 100), Color.White),
            ]);
        // The picture is 2 units high and stands on y = 0. An offset of 100 from the top puts red
        // at 0 to 1, with the blue corner in its upper right quarter, and leaves the upper half
        // empty.
        AddSprite(picture);

        fixture.Draw();

        AssertColor(Background, fixture.ColorAt(0.25f, 1.5f));
        AssertColor(Blue, fixture.ColorAt(0.25f, 0.75f));
        AssertColor(Red, fixture.ColorAt(0.25f, 0.25f));
        AssertColor(Red, fixture.ColorAt(-0.25f, 0.75f));
        // The name is only the last part of the path.
        Assert.Equal("flag", picture.WithName("flags/flag").Name);
    }

    [Fact]
    public void Changed_and_destroyed_pictures_are_updated_in_the_next_frame()
    {
        var sprite = AddSquare(Red);
        fixture.Draw();
        AssertColor(Red, fixture.ColorAt(0.8f, 0));

        // The picture shrinks from 200 to 100 pixels, so the sprite now ends at 0.5 and no longer
        // covers 0.8.
        sprite.Picture!.SetPixels(100, 100, Enumerable.Repeat(Blue.ToPixel(), 10000).ToArray());
        fixture.Draw();
        AssertColor(Blue, fixture.ColorAt(0, 0));
        AssertColor(Background, fixture.ColorAt(0.8f, 0));

        sprite.Picture.Destroy();
        // Destroying a picture again must do no harm.
        sprite.Picture.Destroy();
        fixture.Draw();
        AssertColor(Background, fixture.ColorAt(0, 0));
        // A sprite without a usable picture must no longer be found at its old place.
        Assert.True(sprite.Bounds.IsEmpty || !sprite.Bounds.Contains(default));
    }

    [Fact]
    public void Missing_pictures_are_reported_once_and_replaced_by_placeholders()
    {
        // The file exists but breaks off within a tag, unlike the unicorn, which has no file.
        using var art = new ArtFolder(("broken", "<svg viewBox='0 0 10 10'><rect"));
        var missing = AddSprite(art.Picture("room/things/unicorn"), x: -3);
        AddSprite(art.Picture("broken"), x: 3);
        AddSquare(Red);

        fixture.Draw();
        // The second frame would repeat the report if it were made on each drawing.
        fixture.Draw();

        Assert.NotEqual(Background, fixture.ColorAt(-3, 0.5f));
        Assert.NotEqual(Background, fixture.ColorAt(3, 0.5f));
        AssertColor(Red, fixture.ColorAt(0, 0));
        // The placeholder is 1 unit wide.
        Assert.Equal(1, missing.LocalBounds.Size.X);
        Assert.Single(fixture.Game.Problems, problem => problem.Contains("room/things/unicorn"));
        Assert.Contains(fixture.Game.Problems, problem => problem.Contains("broken.svg"));
    }

    [Fact]
    public void Drawings_are_sharp_at_any_zoom()
    {
        var redAndBlue = ArtFolder.MakeSvg(100, 100, """
            <rect width="100" height="100" fill="#F00"/>
            <rect x="50" width="50" height="100" fill="#00F"/>
            """);
        using var art = new ArtFolder(("half", redAndBlue));
        AddSprite(art.Picture("half"));
        fixture.Draw();

        // At a twentieth of the size, a unit has 400 pixels, so the picture exactly fills the
        // width. A stretched texture from the first frame would blur the edge over many pixels.
        fixture.Camera.Size = 0.25f;
        fixture.Camera.Object.Position = new Vector3(0, 0.5f, -10);
        var drawn = fixture.Draw(); // taking a picture waits for a sharp texture, though the old one could be shown at once

        // Only pixels on the edge between the halves mix red and blue, and at most 3 may do so.
        Assert.InRange(Enumerable.Range(0, drawn.Width).Count(x => drawn.GetPixel(x, 100) is { Red: > 5, Blue: > 5 }), 0, 3);
    }

    [Fact]
    public void Textures_stay_within_the_memory_limit_and_are_restored_when_visible()
    {
        const int Side = 300, Bytes = (Side + 2) * (Side + 2) * 4;
        // The index is the red digit, so drawing 1 is #100, which is 17 / 255 = 1 / 15 red. A
        // rectangle alone would be a single colour and take no texture, hence the circle.
        var drawings = Enumerable.Range(0, 12).Select(i => (
            $"{i}", ArtFolder.MakeSvg(1000, 1000, $"""<rect width="1000" height="1000" fill="#{i:X}00"/><circle r="90"/>""")));
        using var art = new ArtFolder([.. drawings]);
        // Room for four of the twelve textures.
        Renderer.TextureLimit = 4 * Bytes;
        // The sprites are 10 units wide and 40 apart, so the view, 20 units wide, shows only one
        // at a time.
        var shown = Enumerable.Range(0, 12).Select(i => AddSprite(art.Picture($"{i}"), x: i * 40)).ToArray();

        foreach (var sprite in shown)
        {
            fixture.Camera.Object.Position = sprite.Object.Position + new Vector3(0, 5, -10);
            // Gives the renderer enough frames to release textures that are no longer visible.
            for (var frame = 0; frame < 70; frame++)
            {
                fixture.Draw();
                // Only a texture that is visible now may exceed the limit, until others are released; those prepared in advance may not.
                Assert.InRange(Renderer.TextureBytes, Bytes, Renderer.TextureLimit + (sprite == shown[0] ? 0 : Bytes));
            }
            Assert.InRange(Renderer.TextureBytes, Bytes, Renderer.TextureLimit);
        }

        // Goes back to the second sprite, after ten others have competed for the room.
        fixture.Camera.Object.Position = new Vector3(40, 5, -10);
        fixture.Draw();
        AssertColor(new Color(1 / 15f, 0, 0), fixture.ColorAt(40, 5));
    }

    public void Dispose() => fixture.Dispose();
}
