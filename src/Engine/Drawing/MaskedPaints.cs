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
    private static readonly SKImage WhitePixel = CreateWhitePixel();

    private readonly List<MaskShape> shapes = [];

    /// <summary>Finds the masks that overlap a drawable. Returns whether there are any.</summary>
    /// <param name="toWorld">From the drawable's coordinates, with y pointing down, to the world.</param>
    public bool FindMasks(Bounds bounds, Matrix3x2 toWorld)
    {
        shapes.Clear();
        foreach (var mask in masks)
        {
            if (!mask.Bounds.Overlaps(bounds)) continue;
            var toPicture = SkiaExtensions.YFlip * mask.Object.ToWorld * Transforms.Invert(toWorld);
            var area = mask.LocalBounds.ToSkia();
            if (mask.Picture is not { IsDestroyed: false } picture)
                shapes.Add(new MaskShape(WhitePixel, SKRect.Create(1, 1).MapTo(area) * toPicture));
            else if (textures.Find(picture, textures.DefaultPixelsPerUnit) is { } texture)
                shapes.Add(new MaskShape(texture.Image, GetInnerArea(texture, picture).MapTo(area) * toPicture));
        }
        return shapes.Count > 0;
    }

    /// <summary>Returns the paint with which to fill the target, cut by the masks that <see cref="FindMasks"/> has found.</summary>
    public SKPaint GetPaint(
        Drawable drawable, MaskInteraction interaction, Texture texture, SKRect source, SKRect target, Color color, Duotone? duotone)
    {
        var paint = drawable.MaskedPaint ??= new MaskedPaint();
        var key = new MaskedPaint.Key(interaction, texture.Image, source, target, color.ToPixel(), duotone, shapes[0]);
        if (paint.Current == key && shapes.Count == 1) return paint.Paint;
        paint.Current = shapes.Count == 1 ? key : null; // several masks at once are rare: the paint is then created each time
        using var picture = texture.Image.ToShader(SKShaderTileMode.Decal, SKShaderTileMode.Decal, Smooth, source.MapTo(target).ToSkia());
        using var joinedShape = JoinShapes();
        using var maskedPicture = SKShader.CreateBlend(
            interaction is MaskInteraction.Inside ? SKBlendMode.DstIn : SKBlendMode.DstOut, picture, joinedShape);
        using var filter = PaintCache.MakeFilter(key.Color with { A = 255 }, duotone);
        paint.Paint.Shader = maskedPicture;
        paint.Paint.ColorFilter = filter;
        paint.Paint.Color = SKColors.White.WithAlpha(key.Color.A);
        return paint.Paint;
    }

    /// <summary>Returns the part of the texture inside its border.</summary>
    private static SKRect GetInnerArea(Texture texture, Picture picture) =>
        SKRect.Create(1, 1, picture.Size.X * texture.Density, picture.Size.Y * texture.Density);

    private SKShader JoinShapes()
    {
        var joined = ToShader(shapes[0]);
        for (var i = 1; i < shapes.Count; i++)
        {
            using var previous = joined;
            using var added = ToShader(shapes[i]);
            joined = SKShader.CreateBlend(SKBlendMode.SrcOver, previous, added);
        }
        return joined;
    }

    private static SKShader ToShader(MaskShape shape) =>
        shape.Image.ToShader(SKShaderTileMode.Decal, SKShaderTileMode.Decal,
            shape.Image == WhitePixel ? new SKSamplingOptions(SKFilterMode.Nearest) : Smooth, shape.ToPicture.ToSkia());

    private static SKImage CreateWhitePixel()
    {
        using var surface = SKSurface.Create(new SKImageInfo(1, 1));
        surface.Canvas.Clear(SKColors.White);
        return surface.Snapshot();
    }
}
