using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A text laid out in a box: shaped, wrapped, aligned, and made smaller until it fits if it may be. A single line that is still too long ends in dots. Sizes are those of whoever draws it.</summary>
public sealed class TextBlock : IArt
{
    private const float Hair = 0.01f;
    private const float SizeStep = 0.95f;
    private const string Dots = "…";
    private const float Legible = 0.1f; // no box is so small that letters should vanish

    /// <summary>A thin line in the letters' own colour makes their corners round and friendly.</summary>
    private const float Softness = 0.025f;

    /// <summary>Accents and swashes reach so far out of their line, as a share of the font's size.</summary>
    private const float Overhang = 0.2f;

    /// <summary>How far the line around the letters reaches out of them, as a share of their size.</summary>
    private const float OutlineWidth = 0.13f;

    private readonly TextureSet textures = new();
    private TextLayout? layout;
    private ShapedText? shaped;

    public string Text { get; set { shaped = value == field ? shaped : null; Change(ref field, value); } } = "";

    /// <summary>Width and height to stay within; infinite or not a number where nothing limits it.</summary>
    public Vector2 Box
    {
        get;
        set
        {
            // What rounding leaves must not lay out the text anew in every frame.
            if (!(MathF.Abs(field.X - value.X) < Hair && MathF.Abs(field.Y - value.Y) < Hair)) Change(ref field, value);
        }
    } = new(float.PositiveInfinity);

    /// <summary>Height of the letters; a line is 1.18 times as high.</summary>
    public float FontSize { get; set => Change(ref field, value); } = 48;

    /// <summary>How small the letters may become to fit the box; as they are, if it isn't less than their size.</summary>
    public float SmallestFontSize { get; set => Change(ref field, value); } = float.PositiveInfinity;

    /// <summary>Whether long lines continue on the next one.</summary>
    public bool Wraps { get; set => Change(ref field, value); } = true;

    public Color Color { get; set => Change(ref field, value); } = Color.White;

    /// <summary>The colour of the line around the letters.</summary>
    public Color? Outline { get; set => Change(ref field, value); }

    public TextAlign Across { get; set => Change(ref field, value); } = TextAlign.Middle;

    public TextAlign Down { get; set => Change(ref field, value); } = TextAlign.Middle;

    /// <summary>Width and height that the text takes.</summary>
    public Vector2 Size => Layout.Size;

    /// <summary>The size of the letters after they were made to fit.</summary>
    public float FittedFontSize => Layout.FontSize;

    TextureSet IArt.Textures => textures;

    Vector2 IArt.Extent => Size + new Vector2(2 * Reach);

    float IArt.FinestDensity => float.PositiveInfinity;

    bool IArt.IsQuick => true;

    internal bool IsEmpty => string.IsNullOrWhiteSpace(Text);

    /// <summary>The upper left corner of all that is drawn, from that of the box, y up.</summary>
    internal Vector2 InkCorner => new(Corner.X - Reach, Reach - Corner.Y);

    private TextLayout Layout => layout ??= LayOut();

    /// <summary>How far the drawn letters reach out of their lines.</summary>
    private float Reach => (Overhang + (Outline is null ? 0 : OutlineWidth)) * Layout.FontSize;

    /// <summary>The upper left corner of the lines in the box, y down.</summary>
    private Vector2 Corner => new(Align(Across, Box.X, Size.X), Align(Down, Box.Y, Size.Y));

    /// <summary>Where the caret stands before the letter of that number: the middle of its height, from the box's upper left, y up.</summary>
    public Vector2 CaretAt(int index)
    {
        var (line, x) = Layout.PlaceOf(index);
        return new Vector2(LineStart(line) + x * Layout.FontSize, -Corner.Y - (line + 0.5f) * TextLayout.LineHeight * Layout.FontSize);
    }

    /// <summary>The letter before which the caret goes when that point is touched, counted from the box's upper left, y up.</summary>
    public int IndexAt(Vector2 point)
    {
        var line = Math.Clamp((int)MathF.Floor((-point.Y - Corner.Y) / (TextLayout.LineHeight * Layout.FontSize)), 0, Layout.Lines.Count - 1);
        var (first, last) = Layout.LettersOf(line);
        var nearest = first;
        for (var letter = first; letter <= last; letter++)
        {
            if (letter < Text.Length && char.IsLowSurrogate(Text[letter])) continue;
            if (MathF.Abs(CaretAt(letter).X - point.X) < MathF.Abs(CaretAt(nearest).X - point.X)) nearest = letter;
        }
        return nearest;
    }

    void IArt.Paint(SKCanvas canvas)
    {
        using var letters = PlaceGlyphs();
        if (letters is null) return;
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round, StrokeWidth = Softness * Layout.FontSize, Style = SKPaintStyle.StrokeAndFill };
        if (Outline is { } outline)
        {
            using var line = paint.Clone();
            (line.Color, line.StrokeWidth) = (outline.ToSkia(), (Softness + 2 * OutlineWidth) * Layout.FontSize);
            canvas.DrawText(letters, Reach, Reach, line);
        }
        paint.Color = Color.ToSkia();
        canvas.DrawText(letters, Reach, Reach, paint);
    }

    private static float Align(TextAlign align, float room, float size) => !float.IsFinite(room) ? 0 : align switch
    {
        TextAlign.Start => 0,
        TextAlign.Middle => (room - size) / 2,
        _ => room - size,
    };

    private float LineStart(int line) => Corner.X + Align(Across, Size.X, Layout.Lines[line].Width * Layout.FontSize);

    private TextLayout LayOut()
    {
        shaped ??= new ShapedText(Text);
        var room = Wraps && float.IsFinite(Box.X) ? Box.X : float.PositiveInfinity;
        var lines = new TextLayout(shaped, FontSize, room);
        var smallest = MathF.Max(SmallestFontSize, FontSize * Legible);
        while (lines.FontSize > smallest && !Fits(lines)) lines = new TextLayout(shaped, MathF.Max(lines.FontSize * SizeStep, smallest), room);
        return Wraps || lines.Lines.Count > 1 || !IsTooWide(lines) ? lines : Shorten(lines);
    }

    private TextLayout Shorten(TextLayout whole)
    {
        var signs = StringInfo.ParseCombiningCharacters(Text);
        for (var kept = signs.Length - 1; kept > 0; kept--)
        {
            var line = new TextLayout(new ShapedText(Text[..signs[kept]].TrimEnd() + Dots), whole.FontSize, float.PositiveInfinity);
            if (!IsTooWide(line)) return line;
        }
        return whole;
    }

    private bool IsTooWide(TextLayout lines) => lines.Size.X > Box.X + Hair;

    /// <summary>A side of the box that is no number has room for everything.</summary>
    private bool Fits(TextLayout lines) => !lines.IsTorn && !IsTooWide(lines) && !(lines.Size.Y > Box.Y + Hair);

    private SKTextBlob? PlaceGlyphs()
    {
        using var runs = new GlyphRuns(Layout.FontSize);
        for (var number = 0; number < Layout.Lines.Count; number++)
        {
            var line = Layout.Lines[number];
            var start = new Vector2(LineStart(number) - Corner.X, (number * TextLayout.LineHeight + TextLayout.Ascent) * Layout.FontSize);
            foreach (var (word, x) in Layout.Words.Slice(line.First, line.Count))
            {
                var pen = start + new Vector2(x * Layout.FontSize, 0);
                foreach (var glyph in Layout.Glyphs.Slice(word.FirstGlyph, word.Glyphs))
                {
                    runs.Add(glyph, pen);
                    pen.X += glyph.Advance * Layout.FontSize;
                }
            }
        }
        return runs.Join();
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        layout = null;
        textures.Clear();
    }
}
