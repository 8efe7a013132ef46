using System.Numerics;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>An invisible shape. Sprites that react to masks are drawn only inside or only outside it.</summary>
public sealed class Mask : Component
{
    [Setup] private Picture? picture;
    [Setup] private Vector2? size;

    /// <summary>The picture whose opaque part is the shape; null for the whole rectangle.</summary>
    public Picture? Picture { get => picture; set => picture = value; }

    /// <summary>The width and height in world units; null for those of the picture, or 1 by 1 if there is none.</summary>
    public Vector2? Size { get => size; set => size = value; }

    public Bounds LocalBounds
    {
        get
        {
            var extent = size ?? (picture is null ? Vector2.One : picture.Size / Picture.UnitsPerWorldUnit);
            return new Bounds(-extent / 2, extent / 2);
        }
    }

    public Bounds Bounds => Bounds.Around(LocalBounds, Object.ToWorld);
}
