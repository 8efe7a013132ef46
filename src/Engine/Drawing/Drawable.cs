using Engine.Objects;

namespace Engine.Drawing;

/// <summary>A component that can be seen. While it is disabled, it isn't drawn.</summary>
public abstract class Drawable : Layered
{
    [Setup] private Color tint = Color.White;

    /// <summary>Multiplies all colours. Its alpha fades the whole drawable.</summary>
    public Color Tint { get => tint; set => tint = value; }

    public float Alpha { get => tint.A; set => tint = tint with { A = value }; }

    /// <summary>The bounding box in the object's own coordinates; empty if there is nothing to see.</summary>
    public abstract Bounds LocalBounds { get; }

    /// <summary>The axis-aligned bounding box in the world.</summary>
    public Bounds Bounds => LocalBounds is { IsEmpty: false } local ? Bounds.Around(local, Object.ToWorld) : Bounds.Empty;

    internal MaskedPaint? MaskedPaint { get; set; }

    /// <summary>Draws it in the object's own coordinates. Position, tint, clips and fades are applied automatically.</summary>
    protected internal abstract void Draw(Painter painter);
}
