using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>
/// A text laid out in a box: shaped, wrapped, aligned, and scaled down to fit if that is allowed. A single line that is still too long
/// ends in an ellipsis. Sizes are in the units of the drawable that shows it.
/// </summary>
public sealed class TextBlock : ITextureSource
{
    private const float Tolerance = 0.01f;
    private const float SizeStep = 0.95f;
    private const string Ellipsis = "…";
    private const float MinScale = 0.1f; // letters never become smaller than this share of their size, however small the box is

    /// <summary>The width of a line in the letters' own colour that rounds their corners, as a share of the font size.</summary>
    private const float CornerRounding = 0.025f;

    /// <summary>How far accents and swashes can reach beyond their line, as a share of the font size.</summary>
    private const float Overhang = 0.2f;

    /// <summary>How far the outline reaches beyond the letters, as a share of the font size.</summary>
    private const float OutlineWidth = 0.13f;

    private readonly TextureSet textures = new();
    private TextLayout? layout;
    private ShapedText? shaped;

    public string Text
    {
        get;
        set
        {
            if (value != field) shaped = null;
            Change(ref field, value);
        }
    } = "";

    /// <summary>The width and height into which the text has to fit; infinite or NaN where there is no limit.</summary>
    public Vector2 Box
    {
        get;
        set
        {
            // A rounding error must not cause a new layout in every frame.
            if (!(MathF.Abs(field.X - value.X) < Tolerance && MathF.Abs(field.Y - value.Y) < Tolerance)) Change(ref field, value);
        }
    } = new(float.PositiveInfinity);

    /// <summary>The font size. A line is 1.18 times as high.</summary>
    public float FontSize { get; set => Change(ref field, value); } = 48;

    /// <summary>The size down to which the font may shrink until the text fits. By default it doesn't shrink.</summary>
    public float MinFontSize { get; set => Change(ref field, value); } = float.PositiveInfinity;

    /// <summary>Whether long lines are wrapped.</summary>
    public bool Wraps { get; set => Change(ref field, value); } = true;

    public Color Color { get; set => Change(ref field, value); } = Color.White;

    /// <summary>The colour of the outline around the letters; null for none.</summary>
    public Color? Outline { get; set => Change(ref field, value); }

    public TextAlign HorizontalAlign { get; set => Change(ref field, value); } = TextAlign.Middle;

    public TextAlign VerticalAlign { get; set => Change(ref field, value); } = TextAlign.Middle;

    /// <summary>The width and height of the text.</summary>
    public Vector2 Size => Layout.Size;

    /// <summary>The font size after the text was made to fit.</summary>
    public float FittedFontSize => Layout.FontSize;

    TextureSet ITextureSource.Textures => textures;

    Vector2 ITextureSource.Extent => Size + new Vector2(2 * Reach);

    float ITextureSource.MaxDensity => float.PositiveInfinity;

    bool ITextureSource.IsDrawnAtOnce => true;

    internal bool IsEmpty => string.IsNullOrWhiteSpace(Text);

    /// <summary>The upper left corner of everything drawn, relative to that of the box, with y pointing up.</summary>
    internal Vector2 DrawnCorner => new(Corner.X - Reach, Reach - Corner.Y);

    private TextLayout Layout => layout ??= LayOut();

    /// <summary>How far the drawn letters can reach beyond their lines.</summary>
    private float Reach => (Overhang + (Outline is null ? 0 : OutlineWidth)) * Layout.FontSize;

    /// <summary>The upper left corner of the lines in the box, with y pointing down.</summary>
    private Vector2 Corner => new(Align(HorizontalAlign, Box.X, Size.X), Align(VerticalAlign, Box.Y, Size.Y));

    /// <summary>
    /// Returns the middle of a caret that stands before the character at an index, relative to the box's upper left, with y pointing up.
    /// </summary>
    public Vector2 GetCaretPosition(int index)
    {
        var (line, x) = Layout.GetPosition(index);
        return new Vector2(GetLineStart(line) + x * Layout.FontSize, -Corner.Y - (line + 0.5f) * TextLayout.LineHeight * Layout.FontSize);
    }

    /// <summary>
    /// Returns the index of the character before which the caret goes when a point is pressed.
    /// The point is relative to the box's upper left, with y pointing up.
    /// </summary>
    public int GetCaretIndex(Vector2 point)
    {
        var line = Math.Clamp(
            (int)MathF.Floor((-point.Y - Corner.Y) / (TextLayout.LineHeight * Layout.FontSize)), 0, Layout.Lines.Count - 1);
        var (first, last) = Layout.GetCaretRange(line);
        var nearest = first;
        for (var index = first; index <= last; index++)
        {
            if (index < Text.Length && char.IsLowSurrogate(Text[index])) continue;
            if (MathF.Abs(GetCaretPosition(index).X - point.X) < MathF.Abs(GetCaretPosition(nearest).X - point.X)) nearest = index;
        }
        return nearest;
    }

    void ITextureSource.Paint(SKCanvas canvas)
    {
        using var letters = PlaceGlyphs();
        if (letters is null) return;
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.StrokeAndFill,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeWidth = CornerRounding * Layout.FontSize,
        };
        if (Outline is { } outline)
        {
            using var outlinePaint = paint.Clone();
            outlinePaint.Color = outline.ToSkia();
            outlinePaint.StrokeWidth = (CornerRounding + 2 * OutlineWidth) * Layout.FontSize;
            canvas.DrawText(letters, Reach, Reach, outlinePaint);
        }
        paint.Color = Color.ToSkia();
        canvas.DrawText(letters, Reach, Reach, paint);
    }

    private static float Align(TextAlign align, float available, float size) => !float.IsFinite(available) ? 0 : align switch
    {
        TextAlign.Start => 0,
        TextAlign.Middle => (available - size) / 2,
        _ => available - size,
    };

    private float GetLineStart(int line) => Corner.X + Align(HorizontalAlign, Size.X, Layout.Lines[line].Width * Layout.FontSize);

    private TextLayout LayOut()
    {
        shaped ??= new ShapedText(Text);
        var availableWidth = Wraps && float.IsFinite(Box.X) ? Box.X : float.PositiveInfinity;
        var lines = new TextLayout(shaped, FontSize, availableWidth);
        var smallest = MathF.Max(MinFontSize, FontSize * MinScale);
        while (lines.FontSize > smallest && !Fits(lines))
            lines = new TextLayout(shaped, MathF.Max(lines.FontSize * SizeStep, smallest), availableWidth);
        return Wraps || lines.Lines.Count > 1 || !IsTooWide(lines) ? lines : Truncate(lines);
    }

    private TextLayout Truncate(TextLayout whole)
    {
        var letterStarts = StringInfo.ParseCombiningCharacters(Text);
        for (var kept = letterStarts.Length - 1; kept > 0; kept--)
        {
            var shortened = new ShapedText(Text[..letterStarts[kept]].TrimEnd() + Ellipsis);
            var line = new TextLayout(shortened, whole.FontSize, float.PositiveInfinity);
            if (!IsTooWide(line)) return line;
        }
        return whole;
    }

    private bool IsTooWide(TextLayout lines) => lines.Size.X > Box.X + Tolerance;

    /// <summary>Whether the lines fit into the box. A side of the box that is NaN has no limit.</summary>
    private bool Fits(TextLayout lines) => !lines.HasBrokenWord && !IsTooWide(lines) && !(lines.Size.Y > Box.Y + Tolerance);

    private SKTextBlob? PlaceGlyphs()
    {
        using var runs = new GlyphRuns(Layout.FontSize);
        for (var number = 0; number < Layout.Lines.Count; number++)
        {
            var line = Layout.Lines[number];
            var baseline = (number * TextLayout.LineHeight + TextLayout.Ascent) * Layout.FontSize;
            var start = new Vector2(GetLineStart(number) - Corner.X, baseline);
            foreach (var (word, x) in Layout.Words.Slice(line.FirstWord, line.WordCount))
            {
                var pen = start + new Vector2(x * Layout.FontSize, 0);
                foreach (var glyph in Layout.Glyphs.Slice(word.FirstGlyph, word.GlyphCount))
                {
                    runs.Add(glyph, pen);
                    pen.X += glyph.Advance * Layout.FontSize;
                }
            }
        }
        return runs.Build();
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        layout = null;
        textures.Clear();
    }
}
