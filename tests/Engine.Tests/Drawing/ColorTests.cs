/*
 * Checks that colours survive conversion to and from text and hue, saturation and value.
 */
using Engine.Drawing;

namespace Engine.Tests.Drawing;

public sealed class ColorTests
{
    /// <summary>
    /// Short forms double each digit, so #f80c becomes FF8800CC, and a missing alpha becomes FF. A
    /// null expectation means that parsing must fail without throwing.
    /// </summary>
    [Theory]
    [InlineData("#F80", "#FF8800FF")]
    [InlineData("#f80c", "#FF8800CC")]
    [InlineData("#FFB366", "#FFB366FF")]
    [InlineData("#ffb36680", "#FFB36680")]
    [InlineData("FFB366", null)]
    [InlineData("#FFB36", null)]
    [InlineData("#GGGGGG", null)]
    [InlineData("#", null)]
    [InlineData("", null)]
    [InlineData(null, null)]
    public void Only_valid_hexadecimal_text_is_parsed_as_a_colour(string? text, string? color)
    {
        Assert.Equal(color is not null, Color.TryParse(text, out var read));
        if (color is not null) Assert.Equal(color, read.ToString());
    }

    /// <summary>
    /// Hue runs from 0 to 1 around the colour circle, and is 0 for greys. For #804040 the value is
    /// 128 / 255 = 0.502 and the saturation (128 - 64) / 128 = 0.5.
    /// </summary>
    [Theory]
    [InlineData("#FF0000", 0, 1, 1)]
    [InlineData("#00FF00", 1 / 3f, 1, 1)]
    [InlineData("#0000FF", 2 / 3f, 1, 1)]
    [InlineData("#FF00FF", 5 / 6f, 1, 1)]
    [InlineData("#804040", 0, 0.5f, 0.502f)]
    [InlineData("#FFFFFF", 0, 0, 1)]
    [InlineData("#000000", 0, 0, 0)]
    public void Colours_convert_to_hue_saturation_and_value_and_back(string text, float hue, float saturation, float value)
    {
        var hsv = Color.Parse(text).ToHsv();

        Assert.Equal(hue, hsv.X, 0.001f);
        Assert.Equal(saturation, hsv.Y, 0.001f);
        Assert.Equal(value, hsv.Z, 0.001f);
        // ToHex returns neither the # nor the alpha.
        Assert.Equal(text[1..], Color.FromHsv(hsv.X, hsv.Y, hsv.Z).ToHex());
    }
}
