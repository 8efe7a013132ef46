using System.Numerics;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>A picture that stands in the world.</summary>
public sealed class Sprite : Drawable
{
    [Setup] private Picture? picture;
    [Setup] private Vector2? size;
    [Setup] private Vector2? pivot;
    [Setup] private bool flipX;
    [Setup] private bool flipY;
    [Setup] private MaskInteraction masks;
    [Setup] private Color? highlight;

    public Picture? Picture { get => picture; set => picture = value; }

    /// <summary>Width and height in world units, if not the picture's own. A picture made for stretching keeps its edges; any other is laid in tiles from the lower left.</summary>
    public Vector2? Size { get => size; set => size = value; }

    /// <summary>The point of the picture, in picture units from its top left, that lies on the object; by default the one the picture names.</summary>
    public Vector2? Pivot { get => pivot; set => pivot = value; }

    public bool FlipX { get => flipX; set => flipX = value; }

    public bool FlipY { get => flipY; set => flipY = value; }

    public MaskInteraction Masks { get => masks; set => masks = value; }

    /// <summary>The colour of the glow around it, or none.</summary>
    public Color? Highlight { get => highlight; set => highlight = value; }

    public override Bounds LocalBounds
    {
        get
        {
            if (picture is null) return Bounds.Empty;
            var natural = picture.Size;
            var extent = size ?? natural / 100;
            var at = (pivot ?? picture.Pivot) / natural * extent;
            var (left, top) = (flipX ? at.X - extent.X : -at.X, flipY ? extent.Y - at.Y : at.Y);
            return new Bounds(new Vector2(left, top - extent.Y), new Vector2(left + extent.X, top));
        }
    }

    protected internal override void Draw(Painter painter)
    {
        if (picture is not null) painter.Draw(picture, LocalBounds, 0.01f, size is null ? Fill.Stretch : Fill.ByPicture);
    }
}
