using System.Numerics;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Shows a picture in the world.</summary>
public sealed class Sprite : Drawable
{
    private const float Unit = 1 / Picture.UnitsPerWorldUnit;

    [Setup] private Picture? picture;
    [Setup] private Vector2? size;
    [Setup] private Vector2? pivot;
    [Setup] private bool flipX;
    [Setup] private bool flipY;
    [Setup] private MaskInteraction masks;
    [Setup] private Color? highlight;

    public Picture? Picture { get => picture; set => picture = value; }

    /// <summary>
    /// The width and height in world units; null for those of the picture. A stretchable picture keeps its edges, any other one is repeated
    /// as tiles from the lower left.
    /// </summary>
    public Vector2? Size { get => size; set => size = value; }

    /// <summary>The point that lies on the object's position, in picture units from the top left; null for the picture's own.</summary>
    public Vector2? Pivot { get => pivot; set => pivot = value; }

    public bool FlipX { get => flipX; set => flipX = value; }

    public bool FlipY { get => flipY; set => flipY = value; }

    public MaskInteraction Masks { get => masks; set => masks = value; }

    /// <summary>The colour of the glow around it; null for none.</summary>
    public Color? Highlight { get => highlight; set => highlight = value; }

    public override Bounds LocalBounds => picture is { IsDestroyed: false } ? Mirror(GetArea(picture)) : Bounds.Empty;

    /// <summary>The box around the visible part, without the picture's empty edges.</summary>
    internal Bounds VisibleBounds
    {
        get
        {
            if (size is not null || picture is not { IsDestroyed: false }) return LocalBounds;
            var area = GetArea(picture);
            var visible = picture.VisibleArea;
            return Mirror(new Bounds(
                new Vector2(area.Min.X + visible.Left * Unit, area.Max.Y - visible.Bottom * Unit),
                new Vector2(area.Min.X + visible.Right * Unit, area.Max.Y - visible.Top * Unit)));
        }
    }

    /// <summary>Pictures that it may show later. They are prepared together with the present one.</summary>
    internal IReadOnlyList<Picture> PreparedPictures { get; set; } = [];

    protected internal override void Draw(Painter painter)
    {
        if (painter.IsPreparing)
            foreach (var other in PreparedPictures) painter.Draw(other, GetArea(other), Unit);
        if (picture is null) return;
        if (flipX || flipY) painter.Mirror(flipX, flipY);
        if (!painter.ApplyMasks(masks)) return;
        painter.Highlight = highlight;
        painter.Draw(picture, GetArea(picture), Unit, size is null ? Fill.Stretch : Fill.SlicesOrTiles);
    }

    private Bounds Mirror(Bounds area) =>
        new(new Vector2(flipX ? -area.Max.X : area.Min.X, flipY ? -area.Max.Y : area.Min.Y),
            new Vector2(flipX ? -area.Min.X : area.Max.X, flipY ? -area.Min.Y : area.Max.Y));

    /// <summary>Returns the picture's rectangle before it is mirrored.</summary>
    private Bounds GetArea(Picture shown)
    {
        var naturalSize = shown.Size;
        var extent = size ?? naturalSize * Unit;
        var upperLeft = (pivot ?? shown.Pivot) / naturalSize * extent * new Vector2(-1, 1);
        return new Bounds(upperLeft - new Vector2(0, extent.Y), upperLeft + new Vector2(extent.X, 0));
    }
}
