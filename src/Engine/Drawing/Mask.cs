using System.Numerics;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>A shape that is not seen itself; sprites that mind masks are drawn only inside or only outside it.</summary>
public sealed class Mask : Component
{
    [Setup] private Picture? picture;
    [Setup] private Vector2? size;

    /// <summary>Its solid part is the shape; without one it is the whole rectangle.</summary>
    public Picture? Picture { get => picture; set => picture = value; }

    /// <summary>Width and height in world units; those of the picture, or 1 by 1, if none are given.</summary>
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
