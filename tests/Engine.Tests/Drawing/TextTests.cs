/*
 * Checks how a TextBlock fits text into a box, converts between text indices and caret positions,
 * and is painted on the screen. Most cases set the box and font limits, then read Size and
 * FittedFontSize, which need no window. The last one draws a sign through DrawingFixture and
 * samples its pixels.
 */
using System.Numerics;
using Engine.Drawing;

namespace Engine.Tests.Drawing;

public sealed class TextTests
{
    private const string Rhyme = "Twinkle, twinkle, little star,\nhow I wonder what you are";

    [Theory]
    [InlineData(300, 1000, 40)] // a narrow box makes more lines
    [InlineData(300, 90, 40)] // a low box makes the letters smaller
    [InlineData(60, 1000, 40)] // letters shrink before a word is broken
    public void Text_wraps_or_shrinks_to_fit_its_box(float width, float height, float fontSize)
    {
        var text = new TextBlock { Text = Rhyme, FontSize = fontSize, MinFontSize = 5, Box = new Vector2(width, height) };

        Assert.InRange(text.Size.X, width / 3, width + 0.1f);
        Assert.InRange(text.Size.Y, 1, height + 0.1f);
        Assert.InRange(text.FittedFontSize, 5, fontSize);
        // Of the three rows only 300 by 1000 passes this condition: its box has room for the rhyme
        // at full size, so wrapping alone must do.
        if (height > 900 && width > 100) Assert.Equal(fontSize, text.FittedFontSize);
    }

    [Theory]
    [InlineData("mmm (mmm) \"mm\" mmm", 4)] // a line may break at any space, whatever follows it
    [InlineData("mm, mm! mm mmm", 4)] // but never before the punctuation that ends a word
    [InlineData("mm-mm mmm", 3)]
    public void Text_wraps_at_spaces_and_hyphens_but_not_before_punctuation(string words, int lines)
    {
        var text = new TextBlock { Text = words, FontSize = 40, Box = new Vector2(150, 1000) };
        // A line is 1.18 times the font size high, so four lines at 40 measure about 189, and
        // dividing gives back 4.
        Assert.Equal(lines, Math.Round(text.Size.Y / 40 / 1.18f));
        Assert.InRange(text.Size.X, 70, 150);
    }

    [Fact]
    public void A_long_word_is_split_if_the_text_cannot_shrink()
    {
        var text = new TextBlock { Text = "Pneumonoultramicroscopic", FontSize = 40, Box = new Vector2(150, float.PositiveInfinity) };

        Assert.Equal(40, text.FittedFontSize);
        Assert.InRange(text.Size.X, 100, 150);
        // One line is about 47 high, so the lower bound of 80 proves that the word was split.
        Assert.InRange(text.Size.Y, 80, 400);
    }

    [Theory]
    [InlineData("Pneumonoultramicroscopic")]
    [InlineData("Bartholomew of the Hill")]
    [InlineData("🐻🐻🐻🐻🐻🐻🐻🐻🐻🐻🐻🐻🐻🐻🐻")]
    public void A_text_too_long_for_a_single_line_is_truncated(string name)
    {
        var text = new TextBlock { Text = name, FontSize = 40, MinFontSize = 30, Wraps = false, Box = new Vector2(150, 60) };

        Assert.Equal(30, text.FittedFontSize);
        Assert.InRange(text.Size.X, 100, 150);
    }

    [Theory]
    [InlineData(Rhyme)]
    [InlineData("")]
    [InlineData("two  blanks and one at the end ")]
    [InlineData("\n\n")]
    [InlineData("Ünï ́ 🐻 東京タワー")]
    [InlineData("שלום עולם")]
    public void Caret_positions_and_text_indices_convert_both_ways(string words)
    {
        var text = new TextBlock
        {
            Text = words, FontSize = 30, Box = new Vector2(160, 400), HorizontalAlign = TextAlign.Start, VerticalAlign = TextAlign.Start
        };

        for (var letter = 0; letter <= words.Length; letter++)
        {
            // An index between the two halves of a surrogate pair, as in the bear, is no place for
            // a caret.
            if (letter < words.Length && char.IsLowSurrogate(words[letter])) continue;
            var place = text.GetCaretPosition(letter);
            // Positions are compared instead of indices, so indices that share one place may be
            // swapped for each other.
            Assert.Equal(place, text.GetCaretPosition(text.GetCaretIndex(place)));
            Assert.InRange(place.Y, -400, 0);
        }
        // Y grows upwards and the text hangs below 0, so a point far above and to the right must
        // land on the first line.
        Assert.Equal(text.GetCaretPosition(0).Y, text.GetCaretPosition(text.GetCaretIndex(new Vector2(1000, 1000))).Y);
    }

    [Fact]
    public void Text_and_its_outline_are_drawn_within_the_text_box()
    {
        using var fixture = new DrawingFixture();
        var sign = new Engine.Objects.SceneObject("Sign").Add<Sign>();
        sign.Text.Outline = DrawingFixture.Blue;
        fixture.Draw();

        var red = 0;
        var blue = 0;
        // Steps of 0.05 give about 6400 samples. The bounds of 300 to 3000 ask for a visible
        // amount of each colour without tying the test to exact letter shapes.
        for (var x = -4f; x < 4; x += 0.05f)
        {
            for (var y = -1f; y < 1; y += 0.05f)
            {
                var color = fixture.ColorAt(x, y);
                if (color is { R: > 0.9f, G: < 0.1f, B: < 0.1f }) red++;
                if (color is { R: < 0.1f, G: < 0.1f, B: > 0.9f }) blue++;
            }
        }
        Assert.InRange(red, 300, 3000);
        Assert.InRange(blue, 300, 3000);
        DrawingFixture.AssertColor(DrawingFixture.Background, fixture.ColorAt(-4, 0));
        DrawingFixture.AssertColor(DrawingFixture.Background, fixture.ColorAt(0, 1.2f));
    }
}
