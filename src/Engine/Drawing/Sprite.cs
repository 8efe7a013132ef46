using System.Numerics;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>A picture that stands in the world.</summary>
public sealed class Sprite : Drawable
{
    private const float Unit = 0.01f;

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
            if (picture is not { IsGone: false }) return Bounds.Empty;
            var area = Area(picture);
            var (min, max) = (area.Min, area.Max);
            return new Bounds(new Vector2(flipX ? -max.X : min.X, flipY ? -max.Y : min.Y), new Vector2(flipX ? -min.X : max.X, flipY ? -min.Y : max.Y));
        }
    }

    /// <summary>Pictures that it will show at other times; they are made ready together with its own.</summary>
    internal IReadOnlyList<Picture> Others { get; set; } = [];

    protected internal override void Draw(Painter painter)
    {
        if (painter.IsPreparing)
            foreach (var other in Others) painter.Draw(other, Area(other), Unit);
        if (picture is null) return;
        if (flipX || flipY) painter.Mirror(flipX, flipY);
        if (!painter.Mind(masks)) return;
        painter.Glow = highlight;
        painter.Draw(picture, Area(picture), Unit, size is null ? Fill.Stretch : Fill.ByPicture);
    }

    /// <summary>Where the picture lies before it is mirrored.</summary>
    private Bounds Area(Picture shown)
    {
        var natural = shown.Size;
        var extent = size ?? natural * Unit;
        var upperLeft = (pivot ?? shown.Pivot) / natural * extent * new Vector2(-1, 1);
        return new Bounds(upperLeft - new Vector2(0, extent.Y), upperLeft + new Vector2(extent.X, 0));
    }
}
