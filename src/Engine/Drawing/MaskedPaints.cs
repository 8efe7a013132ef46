using System.Numerics;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>
/// Creates paints that show a picture only inside or only outside the masks. A sprite keeps its paint until it and its mask move
/// relative to each other.
/// </summary>
internal sealed class MaskedPaints(TextureCache textures, List<Mask> masks)
{
    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);
    private static readonly SKImage Block = MakeBlock();

    private readonly List<MaskShape> cuts = [];

    /// <summary>Finds the masks that overlap a drawable. Returns whether there are any.</summary>
    /// <param name="toWorld">From the drawable's coordinates, with y pointing down, to the world.</param>
    public bool FindMasks(Bounds around, Matrix3x2 toWorld)
    {
        cuts.Clear();
        foreach (var mask in masks)
        {
            if (!mask.Bounds.Overlaps(around)) continue;
            var toPicture = SkiaExtensions.YFlip * mask.Object.ToWorld * Transforms.Invert(toWorld);
            var area = mask.LocalBounds.ToSkia();
            if (mask.Picture is not { IsDestroyed: false } picture) cuts.Add(new MaskShape(Block, SKRect.Create(1, 1).MapTo(area) * toPicture));
            else if (textures.Find(picture, textures.DefaultPixelsPerUnit) is { } texture)
                cuts.Add(new MaskShape(texture.Image, Inner(texture, picture).MapTo(area) * toPicture));
        }
        return cuts.Count > 0;
    }

    /// <summary>Returns the paint with which to fill the target, cut by the masks that <see cref="FindMasks"/> has found.</summary>
    public SKPaint Find(
        Drawable drawable, MaskInteraction interaction, Texture texture, SKRect source, SKRect target, Color color, Duotone? duotone)
    {
        var paint = drawable.MaskedPaint ??= new MaskedPaint();
        var key = new MaskedPaint.Key(interaction, texture.Image, source, target, color.ToPixel(), duotone, cuts[0]);
        if (paint.Current == key && cuts.Count == 1) return paint.Paint;
        paint.Current = cuts.Count == 1 ? key : null; // several masks at once are rare: the paint is then created each time
        using var picture = texture.Image.ToShader(SKShaderTileMode.Decal, SKShaderTileMode.Decal, Smooth, source.MapTo(target).ToSkia());
        using var shape = JoinShapes();
        using var seen = SKShader.CreateBlend(
            interaction is MaskInteraction.Inside ? SKBlendMode.DstIn : SKBlendMode.DstOut, picture, shape);
        using var filter = PaintCache.MakeFilter(key.Color with { A = 255 }, duotone);
        (paint.Paint.Shader, paint.Paint.ColorFilter, paint.Paint.Color) = (seen, filter, SKColors.White.WithAlpha(key.Color.A));
        return paint.Paint;
    }

    /// <summary>Returns the part of the texture inside its border.</summary>
    private static SKRect Inner(Texture texture, Picture picture) =>
        SKRect.Create(1, 1, picture.Size.X * texture.Density, picture.Size.Y * texture.Density);

    private SKShader JoinShapes()
    {
        var all = ToShader(cuts[0]);
        for (var i = 1; i < cuts.Count; i++)
        {
            using var before = all;
            using var next = ToShader(cuts[i]);
            all = SKShader.CreateBlend(SKBlendMode.SrcOver, before, next);
        }
        return all;
    }

    private static SKShader ToShader(MaskShape cut) =>
        cut.Image.ToShader(SKShaderTileMode.Decal, SKShaderTileMode.Decal,
            cut.Image == Block ? new SKSamplingOptions(SKFilterMode.Nearest) : Smooth, cut.ToPicture.ToSkia());

    private static SKImage MakeBlock()
    {
        using var surface = SKSurface.Create(new SKImageInfo(1, 1));
        surface.Canvas.Clear(SKColors.White);
        return surface.Snapshot();
    }
}
