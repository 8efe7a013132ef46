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

    private readonly List<Cut> cuts = [];

    /// <summary>Finds the masks that overlap a drawable. Returns whether there are any.</summary>
    /// <param name="toWorld">From the drawable's coordinates, with y pointing down, to the world.</param>
    public bool FindMasks(Bounds around, Matrix3x2 toWorld)
    {
        cuts.Clear();
        foreach (var mask in masks)
        {
            if (!mask.Bounds.Overlaps(around)) continue;
            var toPicture = Shapes.Downwards * mask.Object.ToWorld * Places.Back(toWorld);
            var area = mask.LocalBounds.ToSkia();
            if (mask.Picture is not { IsGone: false } picture) cuts.Add(new Cut(Block, SKRect.Create(1, 1).Onto(area) * toPicture));
            else if (textures.Find(picture, textures.UsualPixelsPerUnit) is { } texture)
                cuts.Add(new Cut(texture.Image, Inner(texture, picture).Onto(area) * toPicture));
        }
        return cuts.Count > 0;
    }

    /// <summary>Returns the paint with which to fill the target, cut by the masks that <see cref="FindMasks"/> has found.</summary>
    public SKPaint Find(
        Drawable drawable, MaskInteraction interaction, Texture texture, SKRect source, SKRect target, Color color, Ink? ink)
    {
        var look = drawable.MaskedLook ??= new MaskedLook();
        var key = new MaskedLook.Key(interaction, texture.Image, source, target, color.ToPixel(), ink, cuts[0]);
        if (look.Current == key && cuts.Count == 1) return look.Paint;
        look.Current = cuts.Count == 1 ? key : null; // several masks at once are rare: the paint is then created each time
        using var picture = texture.Image.ToShader(SKShaderTileMode.Decal, SKShaderTileMode.Decal, Smooth, source.Onto(target).ToSkia());
        using var shape = JoinShapes();
        using var seen = SKShader.CreateBlend(
            interaction is MaskInteraction.Inside ? SKBlendMode.DstIn : SKBlendMode.DstOut, picture, shape);
        using var filter = Paints.MakeFilter(key.Color with { A = 255 }, ink);
        (look.Paint.Shader, look.Paint.ColorFilter, look.Paint.Color) = (seen, filter, SKColors.White.WithAlpha(key.Color.A));
        return look.Paint;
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

    private static SKShader ToShader(Cut cut) =>
        cut.Image.ToShader(SKShaderTileMode.Decal, SKShaderTileMode.Decal,
            cut.Image == Block ? new SKSamplingOptions(SKFilterMode.Nearest) : Smooth, cut.ToPicture.ToSkia());

    private static SKImage MakeBlock()
    {
        using var surface = SKSurface.Create(new SKImageInfo(1, 1));
        surface.Canvas.Clear(SKColors.White);
        return surface.Snapshot();
    }
}
