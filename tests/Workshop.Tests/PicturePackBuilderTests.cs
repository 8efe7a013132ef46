/*
 * Checks that drawings look the same whether they are compiled into a pack file or read straight
 * from their SVG files. Compile lets PicturePackBuilder write the pack into the target folder, and
 * PicturePack.Open accepts that folder as well as one with plain drawings. Draw turns a picture
 * into pixels, which are then compared or sampled. The other tests feed damaged files and expect
 * errors that name them.
 */
using Engine.Drawing;
using SkiaSharp;
using Svg.Skia;
using Workshop.Art;

namespace Workshop.Tests;

public sealed class PicturePackBuilderTests : IDisposable
{
    /// <summary>
    /// The sides differ, so swapped width and height would show. The point (20, 10), where the
    /// tests take a colour, is the middle.
    /// </summary>
    private const string Square =
        """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20"><rect width="40" height="20" fill="red"/></svg>""";

    private readonly Folder content = new();
    private readonly Folder target = new();

    public void Dispose()
    {
        content.Dispose();
        target.Dispose();
    }

    [Fact]
    public void Every_compiled_picture_of_the_game_looks_like_its_drawing()
    {
        Compile(Folder.Content);
        var pack = PicturePack.Open(target.Path);
        var drawings = PicturePack.FindSvgFiles(Folder.Content).ToList();
        Assert.NotEmpty(drawings);

        // The drawings are checked in parallel, so Find and Open are called from several threads
        // at once. The query runs only when Assert.Empty reads it.
        var different = drawings.AsParallel().Where(drawing =>
        {
            using var svg = new SKSvg();
            // This picture comes directly from the SVG library, not through SvgReader, so it is an
            // independent model for the compiled one.
            using var drawn = Draw(svg.Load(drawing.Value)!);
            using var compiled = Draw(pack.Find(drawing.Key)!.Open());
            // The sizes are compared first because GetLargestDifference needs bitmaps of equal
            // size. A difference of up to 8 of 255 in a colour value is accepted.
            return drawn.Info != compiled.Info || GetLargestDifference(drawn, compiled) > 8;
        });
        Assert.Empty(different.Select(drawing => drawing.Key));
    }

    [Fact]
    public void Uncompiled_drawings_give_the_same_pictures_as_compiled_drawings()
    {
        content.Write("art/room/square.svg", Square);
        // The second nine-slice comment has to be ignored, as has the sentence after the numbers
        // of the first: the expected slices are 6, 5, 7.5 and 8.
        content.Write(
            "art/ui/button.svg",
            Square.Replace("<rect", "<!-- nine-slice 6 5 7.5 8. Wide ones are pills. --><!-- nine-slice 1 1 1 1 --><rect"));
        Compile(content.Path);

        // The same checks run on the compiled pack and on the source folder. In both, names lack
        // the "art/" in front and the file ending.
        foreach (var pack in new[] { PicturePack.Open(target.Path), PicturePack.Open(content.Path) })
        {
            Assert.Equal(["room/square", "ui/button"], pack.Names.Order());
            Assert.Null(pack.Find("room/circle"));
            var square = pack.Find("room/square")!;
            var button = pack.Find("ui/button")!;
            Assert.Equal(new SKSize(40, 20), square.Size);
            Assert.Null(square.Slices);
            Assert.Equal(new NineSlice(6, 5, 7.5f, 8), button.Slices);
            using var drawn = Draw(square.Open());
            Assert.Equal(SKColors.Red, drawn.GetPixel(20, 10));
        }
    }

    [Fact]
    public void A_damaged_drawing_is_reported_and_does_not_affect_the_others()
    {
        content.Write("art/good.svg", Square);
        // The first 60 characters are just the opening svg tag, so the element is never closed.
        content.Write("art/cut.svg", Square[..60]);
        content.Write("art/empty.svg", "");

        var pack = PicturePack.Open(content.Path);
        Assert.NotNull(pack.Find("good"));
        // A pack opened from a folder gives null for a drawing it can't read, while SvgReader
        // throws and names the file. That way one bad drawing doesn't cost the good ones.
        Assert.Null(pack.Find("cut"));
        Assert.Null(pack.Find("empty"));

        var fault = Assert.Throws<InvalidDataException>(() => SvgReader.Read(Path.Combine(content.Path, "art/cut.svg")));
        Assert.Contains("cut.svg", fault.Message);
        // This page is well-formed XML, so only its root element can tell that it is no drawing.
        var page = content.Write("art/page.svg", "<html><body>The page around the drawing</body></html>");
        Assert.Contains("isn't an SVG drawing", Assert.Throws<InvalidDataException>(() => SvgReader.Read(page)).Message);
    }

    [Theory]
    [InlineData("")]
    [InlineData("pictures 3 of a later game")]
    [InlineData(null)]
    public void A_damaged_picture_pack_is_reported_with_its_path(string? text)
    {
        content.Write("art/square.svg", Square);
        Compile(content.Path);
        var file = Path.Combine(target.Path, PicturePack.FileName);
        // Null stands for a real pack that lacks its last byte. The beginning of such a file is
        // intact, so the damage shows only at its end.
        if (text is null) File.WriteAllBytes(file, File.ReadAllBytes(file)[..^1]);
        else File.WriteAllText(file, text);

        var fault = Assert.Throws<InvalidDataException>(() => PicturePack.Open(target.Path));
        Assert.Contains(file, fault.Message);
    }

    [Fact]
    public void A_drawing_never_shows_other_files_of_the_machine()
    {
        var secret = Path.Combine(content.Path, "secret.png");
        // The stream has to be closed before the drawing is read, so that a complete picture is
        // there to be found. It is as large as the drawing and all red, so the middle would turn
        // red if it were loaded.
        using (var red = new SKBitmap(40, 20))
        using (var stream = File.Create(secret))
        {
            red.Erase(SKColors.Red);
            red.Encode(stream, SKEncodedImageFormat.Png, 100);
        }
        var file = content.Write("art/spy.svg", $"""
            <svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 40 20">
              <image width="40" height="20" xlink:href="file://{secret}"/>
            </svg>
            """);

        using var drawn = Draw(SvgReader.Read(file).Open());
        Assert.NotEqual(SKColors.Red, drawn.GetPixel(20, 10));
    }

    private void Compile(string from)
    {
        var output = new BuildOutput(target.Path);
        PicturePackBuilder.Make(from, output);
        // BuildOutput counts failures instead of throwing them, so they have to be asked for here.
        Assert.Equal(0, output.FailedCount);
    }

    /// <summary>
    /// Disposes the picture it is given, so a caller must not use it again, and leaves the bitmap
    /// for the caller to dispose.
    /// </summary>
    private static SKBitmap Draw(SKPicture picture)
    {
        var size = picture.CullRect.Size.ToSizeI();
        var bitmap = new SKBitmap(size.Width, size.Height);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.DrawPicture(picture);
        picture.Dispose();
        return bitmap;
    }

    /// <summary>
    /// Compares the bitmaps byte by byte, so each colour channel counts for itself. Both must have
    /// the same size and format. The bytes are subtracted as int, so 200 and 210 differ by 10 and
    /// nothing wraps around.
    /// </summary>
    private static int GetLargestDifference(SKBitmap one, SKBitmap other)
    {
        var a = one.GetPixelSpan();
        var b = other.GetPixelSpan();
        var largest = 0;
        for (var i = 0; i < a.Length; i++) largest = Math.Max(largest, Math.Abs(a[i] - b[i]));
        return largest;
    }
}
