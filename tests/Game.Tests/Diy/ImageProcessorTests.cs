/*
 * Checks how photos become cut-out textures: removing the backdrop, clearing specks, cropping,
 * masking and resizing. The image operations change the PixelBuffer they are given, so a test
 * prepares a buffer, runs the steps in order and inspects the same buffer afterwards. Small
 * pictures are written as text by Draw and read back by Describe, while the photo test reads image
 * files through PhotoStudio.
 */
using Engine.Drawing;
using Game.Diy.Imaging;

namespace Game.Tests.Diy;

public sealed class ImageProcessorTests
{
    /// <summary>
    /// The corner indexes below hold only for photos of 240 by 240 pixels: 0, 239, 57360 and 57599.
    /// </summary>
    private const int Size = 240;

    private static readonly Pixel Clear = default;

    [Theory]
    [InlineData("toy-car", 0.77)]
    [InlineData("drawing", 0.67)]
    [InlineData("banana", 0.80)]
    [InlineData("teddy", 0.77)]
    [InlineData("almost-nothing", 0.98)]
    public void A_toy_stays_whole_when_its_backdrop_is_cut_away(string photo, double backdropShare)
    {
        var sheet = PhotoStudio.Read($"{photo}.png");
        Assert.Equal(backdropShare, ImageProcessor.RemoveBG(sheet, 0.25f), 0.02);
        Assert.All((int[])[0, Size - 1, Size * (Size - 1), Size * Size - 1], corner => Assert.Equal(Clear, sheet.Pixels[corner]));

        // Cutting again removes nothing more.
        Assert.Equal(backdropShare, ImageProcessor.RemoveBG(sheet, 0.25f, canHaveTransparentBorder: true), 0.02);

        // The steps build on one another in the same buffer, so the last check covers brightness,
        // cropping and scaling together.
        ImageProcessor.FixBrightness(sheet, 0.1f);
        ImageProcessor.AutoCrop(sheet);
        ImageProcessor.ResizeToPotTexture(sheet, 24, 24);
        Assert.Equal((256, 256), (sheet.Width, sheet.Height));
        Assert.DoesNotContain(sheet.Pixels, static pixel => pixel is { A: > 0, R: < 20, G: < 20, B: < 20 }); // no dark rim
    }

    /// <summary>Each character is a pixel: a dot is transparent, digits are shades of grey.</summary>
    [Theory]
    [InlineData("99999 94449 94949 94449 99999", 0.1, "..... .444. .494. .444. .....")] // what is inside a ring stays
    [InlineData("99999 99999 99999 99999 99999", 0.1, "..... ..... ..... ..... .....")]
    [InlineData("99999 94449 94949 94449 99999", 0, "99999 94449 94949 94449 99999")]
    [InlineData("...99 .1119 .1119 .111. .....", 0.1, "..... .111. .111. .111. .....")] // transparent corners don't count as black
    [InlineData(".111. 11111 11111 11111 .111.", 0.1, ".111. 11111 11111 11111 .111.")]
    public void Only_pixels_that_resemble_the_corners_and_are_connected_to_them_are_removed(string before, float range, string after)
    {
        // In the first case the 9s are removed from the corners inwards until the 4s stop them, so
        // the 9 in the middle stays.
        var sheet = Draw(before);
        ImageProcessor.RemoveBG(sheet, range);
        Assert.Equal(after, Describe(sheet));
    }

    /// <summary>
    /// A hole doesn't split a cut-out, but a gap between two blocks does. A sheet without visible
    /// pixels isn't in one piece.
    /// </summary>
    [Theory]
    [InlineData("..... .111. .1.1. .111. .....", true)]
    [InlineData("11... 11... ..... ...11 ...11", false)]
    [InlineData("..... ..... ..... ..... .....", false)]
    public void A_cut_out_is_in_one_piece_only_if_its_visible_pixels_are_connected(string cutOut, bool expected) =>
        Assert.Equal(expected, ImageProcessor.IsInOnePiece(Draw(cutOut)));

    [Fact]
    public void Specks_left_by_a_patterned_backdrop_are_removed()
    {
        var sheet = new PixelBuffer(20, 20, new Pixel[400]);
        // Fills a block of 10 by 10 pixels at the start of the rows: i = 37 becomes index 3 * 20 +
        // 7 = 67.
        for (var i = 0; i < 100; i++) sheet.Pixels[i / 10 * 20 + i % 10] = new Pixel(200, 30, 30);
        sheet.Pixels[^1] = new Pixel(30, 30, 200);
        ImageProcessor.ClearSpecks(sheet);
        Assert.Equal((100, Clear), (sheet.Pixels.Count(static pixel => pixel.A != 0), sheet.Pixels[^1]));
    }

    [Theory]
    [InlineData(1024, 768, 256, 256)]
    [InlineData(200, 120, 256, 128)]
    [InlineData(600, 2, 256, 256)]
    [InlineData(600, 1, 256, 256)]
    [InlineData(1, 300, 256, 256)]
    [InlineData(64, 64, 64, 64)]
    public void A_picture_of_any_size_is_resized_to_a_power_of_two_texture(int width, int height, int newWidth, int newHeight)
    {
        var sheet = new PixelBuffer(width, height, [.. Enumerable.Repeat(new Pixel(200, 100, 50), width * height)]);
        ImageProcessor.ResizeToPotTexture(sheet, 256, 256);
        Assert.Equal((newWidth, newHeight, newWidth * newHeight), (sheet.Width, sheet.Height, sheet.Pixels.Length));
        // Padding may be transparent, but scaling must not blend it into the visible pixels, so
        // exactly one colour is left.
        Assert.Equal([new Pixel(200, 100, 50)], sheet.Pixels.Where(static pixel => pixel.A > 0).Distinct());
    }

    [Fact]
    public void A_mask_crops_a_picture_to_the_transparent_window_of_the_mask()
    {
        var sheet = Draw("123 456 789");
        ImageProcessor.Mask(sheet, Draw("11. 1.. 111"), cropToMask: true);
        // The mask is transparent at 3, 5 and 6. The rectangle around them also holds the 2, which
        // the mask covers, so it becomes a dot.
        Assert.Equal(".3 56", Describe(sheet));
        // A mask without a transparent window leaves the picture as it is.
        ImageProcessor.Mask(sheet, Draw("1"), cropToMask: true);
        Assert.Equal(".3 56", Describe(sheet));
    }

    private static PixelBuffer Draw(string rows)
    {
        // The first row sets the width, so rows must be equally long.
        var width = rows.Split(' ')[0].Length;
        var pixels = rows.Replace(" ", "")
            .Select(static shade => shade == '.' ? Clear : new Pixel(Shade(shade), Shade(shade), Shade(shade))).ToArray();
        return new PixelBuffer(width, pixels.Length / width, pixels);

        // Digits become steps of 25, so 9 is 225 and still fits in a byte.
        static byte Shade(char digit) => (byte)((digit - '0') * 25);
    }

    /// <summary>
    /// Reverses Draw for shades of grey. It reads only red and rounds down, so 100 gives 4 but 99
    /// gives 3.
    /// </summary>
    private static string Describe(PixelBuffer sheet) =>
        string.Join(
            ' ',
            sheet.Pixels.Select(static pixel => pixel.A == 0 ? '.' : (char)('0' + pixel.R / 25)).Chunk(sheet.Width)
                .Select(static row => new string(row)));
}
