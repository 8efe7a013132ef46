using System.Numerics;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>
/// Draws pictures, texts and rectangles for a drawable, in the coordinates of its object with y pointing up.
/// Position, tint, clips and fades of the drawable are applied automatically.
/// </summary>
public sealed class Painter : IDisposable
{
    private const float Tolerance = 1e-4f;
    private const int HighlightSteps = 12;

    /// <summary>How far a highlight reaches out, in world units.</summary>
    private const float HighlightWidth = 0.06f;

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly TextureCache textures;
    private readonly PaintCache paints = new();
    private readonly SKPaint fillPaint = new() { IsAntialias = true };
    private readonly MaskedPaints maskedPaints;
    private SKCanvas? canvas;
    private Matrix3x2 worldToScreen;
    private Matrix3x2 toWorld;
    private Matrix3x2 toScreen;
    private Vector2 pixelsPerUnit;
    private Drawable? drawable;
    private MaskInteraction maskInteraction;
    private Color drawableTint;
    private Duotone? duotone;

    internal Painter(TextureCache textures, List<Mask> allMasks)
    {
        this.textures = textures;
        maskedPaints = new MaskedPaints(textures, allMasks);
    }

    /// <summary>The colour of a glow around the pictures drawn from now on; null for none.</summary>
    internal Color? Highlight { get; set; }

    /// <summary>Draws a picture into a rectangle.</summary>
    /// <param name="unit">The length of a picture unit: 0.01 in the world, 1 on the interface. Edges and tiles are scaled by it.</param>
    public void Draw(Picture picture, Bounds area, float unit, Fill fill = Fill.Stretch, Color? tint = null)
    {
        if (picture.IsDestroyed || area.IsEmpty) return;
        if (picture.SolidColor is { } solidColor && maskInteraction is MaskInteraction.None && duotone is null && Highlight is null)
        {
            // A rectangle needs no texture and is sharp at any size. Smooth edges would leave a line where two walls meet within a pixel.
            fillPaint.IsAntialias = fill is not Fill.SlicesOrTiles;
            FillRectangle(area, solidColor * (tint ?? Color.White));
            fillPaint.IsAntialias = true;
            return;
        }
        var slices = fill is Fill.Stretch or Fill.Cover ? null : picture.Slices;
        var stretch = area.Size / picture.Size;
        if (fill is Fill.Cover) stretch = new Vector2(MathF.Max(stretch.X, stretch.Y));
        var isTiled = slices is null && fill is Fill.SlicesOrTiles && Vector2.Distance(stretch, new Vector2(unit)) > unit * Tolerance;
        ITextureSource source = picture;
        if (isTiled) source = stretch.Y <= unit * (1 + Tolerance) ? picture.AsSingleRowTile : picture.AsTile;
        if (FindTexture(source, isTiled || slices is not null ? new Vector2(unit) : stretch) is not { } texture) return;
        var color = drawableTint * (tint ?? Color.White);
        if (isTiled) DrawTiles(texture, picture.Size, area, unit, color);
        else if (slices is { } edges) DrawSlices(texture, picture.Size, area, unit, edges, color);
        else if (fill is Fill.Cover) DrawMiddle(texture, picture.Size, area, stretch.X, color);
        else DrawWhole(texture, new Vector2(area.Min.X, area.Max.Y), stretch, color);
    }

    /// <summary>Draws a text into its box.</summary>
    public void Draw(TextBlock text, Bounds area)
    {
        text.Box = area.Size;
        if (text.IsEmpty || FindTexture(text, Vector2.One) is not { } texture) return;
        var upperLeft = new Vector2(area.Min.X, area.Max.Y) + text.DrawnCorner;
        DrawWhole(texture, upperLeft, Vector2.One, drawableTint);
    }

    /// <summary>Fills a rectangle with a colour. Its corners can be rounded.</summary>
    public void FillRectangle(Bounds area, Color color, float cornerRadius = 0)
    {
        if (canvas is null || area.IsEmpty) return;
        fillPaint.Color = (drawableTint * color).ToSkia();
        canvas.SetMatrix((SkiaExtensions.YFlip * toScreen).ToSkia());
        canvas.DrawRoundRect(area.ToSkia(), cornerRadius, cornerRadius, fillPaint);
    }

    public void Dispose()
    {
        paints.Dispose();
        fillPaint.Dispose();
    }

    /// <summary>Whether textures are only prepared for later, and nothing is drawn.</summary>
    internal bool IsPreparing => canvas is null;

    /// <summary>Draws on a canvas from now on. Without one, it only prepares the textures of everything it is asked to draw.</summary>
    internal void Begin(SKCanvas? canvas, Matrix3x2 worldToScreen)
    {
        this.canvas = canvas;
        this.worldToScreen = worldToScreen;
    }

    internal void Draw(Drawable drawable, float alpha = 1, Duotone? duotone = null)
    {
        this.drawable = drawable;
        this.duotone = duotone;
        drawableTint = drawable.Tint with { A = drawable.Tint.A * alpha };
        if (drawableTint.A <= 0) return;
        maskInteraction = MaskInteraction.None;
        Highlight = null;
        SetTransform(drawable.Object.ToWorld);
        try { drawable.Draw(this); }
        catch (Exception failure) { Log.Failure(drawable.Path, failure); }
    }

    /// <summary>Mirrors what is drawn from now on at the object's own axes.</summary>
    internal void Mirror(bool flipX, bool flipY) =>
        SetTransform(Matrix3x2.CreateScale(flipX ? -1 : 1, flipY ? -1 : 1) * drawable!.Object.ToWorld);

    /// <summary>Shows what is drawn from now on only inside or only outside the masks. Returns whether any of it can be visible.</summary>
    internal bool ApplyMasks(MaskInteraction interaction)
    {
        if (interaction is MaskInteraction.None || canvas is null) return true;
        var isTouched = maskedPaints.FindMasks(drawable!.Bounds, SkiaExtensions.YFlip * toWorld);
        maskInteraction = isTouched ? interaction : MaskInteraction.None;
        return isTouched || interaction is MaskInteraction.Outside;
    }

    private void SetTransform(Matrix3x2 toWorld)
    {
        this.toWorld = toWorld;
        toScreen = toWorld * worldToScreen;
        pixelsPerUnit = new Vector2(new Vector2(toScreen.M11, toScreen.M12).Length(), new Vector2(toScreen.M21, toScreen.M22).Length());
    }

    /// <summary>Returns the texture of a source, or null if there is none yet or if textures are only prepared.</summary>
    /// <param name="unit">The width and height of one unit of the source.</param>
    private Texture? FindTexture(ITextureSource source, Vector2 unit)
    {
        var size = pixelsPerUnit * unit;
        var largest = MathF.Max(size.X, size.Y);
        if (!(MathF.Min(size.X, size.Y) > Tolerance)) return null;
        if (canvas is not null) return textures.Find(source, largest);
        textures.Prepare(source, largest);
        return null;
    }

    /// <param name="unit">The width and height of one unit of the source.</param>
    private void DrawWhole(Texture texture, Vector2 upperLeft, Vector2 unit, Color color)
    {
        var pixel = unit / texture.Density;
        var corner = upperLeft + pixel * new Vector2(-1, 1); // the texture's border lies outside
        if (maskInteraction is not MaskInteraction.None)
        {
            canvas!.SetMatrix((SkiaExtensions.YFlip * toScreen).ToSkia());
            var all = SKRect.Create(texture.Image.Width, texture.Image.Height);
            DrawPart(texture, all, SKRect.Create(corner.X, -corner.Y, all.Width * pixel.X, all.Height * pixel.Y), color);
            return;
        }
        var matrix = new Matrix3x2(pixel.X, 0, 0, -pixel.Y, corner.X, corner.Y) * toScreen;
        if (Highlight is { } highlight) DrawHighlight(texture, matrix, highlight with { A = highlight.A * color.A });
        canvas!.SetMatrix(matrix.ToSkia());
        canvas.DrawImage(texture.Image, 0, 0, Smooth, paints.GetTintPaint(color, duotone));
    }

    private void DrawHighlight(Texture texture, Matrix3x2 matrix, Color color)
    {
        var paint = paints.GetFillPaint(color);
        var reach = HighlightWidth * MathF.Abs(worldToScreen.M11);
        for (var step = 0; step < HighlightSteps; step++)
        {
            var (sin, cos) = MathF.SinCos(step * (MathF.Tau / HighlightSteps));
            canvas!.SetMatrix((matrix * Matrix3x2.CreateTranslation(cos * reach, sin * reach)).ToSkia());
            canvas.DrawImage(texture.Image, 0, 0, Smooth, paint);
        }
    }

    private void DrawMiddle(Texture texture, Vector2 size, Bounds area, float unit, Color color)
    {
        canvas!.SetMatrix((SkiaExtensions.YFlip * toScreen).ToSkia());
        var visible = area.Size / unit * texture.Density;
        var corner = Vector2.One + (size * texture.Density - visible) / 2; // the texture's border lies outside
        DrawPart(texture, SKRect.Create(corner.X, corner.Y, visible.X, visible.Y), area.ToSkia(), color);
    }

    private void DrawSlices(Texture texture, Vector2 size, Bounds area, float unit, NineSlice edges, Color color)
    {
        canvas!.SetMatrix((SkiaExtensions.YFlip * toScreen).ToSkia());
        Span<float> columns = stackalloc float[8], rows = stackalloc float[8];
        ComputeSlices(columns, texture.Density, texture.Image.Width, size.X, edges.Left, edges.Right, area.Min.X, area.Max.X, unit);
        ComputeSlices(rows, texture.Density, texture.Image.Height, size.Y, edges.Top, edges.Bottom, -area.Max.Y, -area.Min.Y, unit);
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                DrawPart(texture, new SKRect(columns[column], rows[row], columns[column + 1], rows[row + 1]),
                    new SKRect(columns[column + 4], rows[row + 4], columns[column + 5], rows[row + 5]), color);
            }
        }
    }

    /// <summary>Computes the four lines that cut a side into three parts: first those in the texture, then those in the target.</summary>
    private static void ComputeSlices(
        Span<float> lines, float density, int pixels, float length, float near, float far, float from, float to, float unit)
    {
        var pixel = unit / density;
        var shrink = MathF.Min(1, (to - from) / ((near + far) * unit)); // less than 1 where there is no room for both edges
        lines[0] = 0;
        lines[1] = 1 + near * density;
        lines[2] = 1 + (length - far) * density;
        lines[3] = pixels;
        lines[4] = from - pixel;
        lines[5] = from + near * unit * shrink;
        lines[6] = to - far * unit * shrink;
        lines[7] = to + (pixels - 1 - length * density) * pixel;
    }

    /// <summary>Repeats a picture from the lower left. Draws only visible tiles, and cuts off the last ones.</summary>
    private void DrawTiles(Texture texture, Vector2 size, Bounds area, float unit, Color color)
    {
        canvas!.SetMatrix((SkiaExtensions.YFlip * toScreen).ToSkia());
        var visible = canvas.LocalClipBounds;
        var tile = size * unit;
        var firstColumn = MathF.Max(0, MathF.Floor((visible.Left - area.Min.X) / tile.X));
        var firstRow = MathF.Max(0, MathF.Floor((-visible.Bottom - area.Min.Y) / tile.Y));
        for (var bottom = area.Min.Y + firstRow * tile.Y; bottom < MathF.Min(area.Max.Y, -visible.Top) - Tolerance; bottom += tile.Y)
        {
            for (var left = area.Min.X + firstColumn * tile.X; left < MathF.Min(area.Max.X, visible.Right) - Tolerance; left += tile.X)
            {
                var width = MathF.Min(tile.X, area.Max.X - left);
                var height = MathF.Min(tile.Y, area.Max.Y - bottom);
                var across = width / unit * texture.Density;
                var down = height / unit * texture.Density;
                DrawPart(texture, SKRect.Create(1, 1 + size.Y * texture.Density - down, across, down),
                    SKRect.Create(left, -bottom - height, width, height), color);
            }
        }
    }

    private void DrawPart(Texture texture, SKRect source, SKRect target, Color color)
    {
        if (target.Width <= 0 || target.Height <= 0) return;
        if (maskInteraction is MaskInteraction.None)
            canvas!.DrawImage(texture.Image, source, target, Smooth, paints.GetTintPaint(color, duotone));
        else
            canvas!.DrawRect(target, maskedPaints.GetPaint(drawable!, maskInteraction, texture, source, target, color, duotone));
    }
}
