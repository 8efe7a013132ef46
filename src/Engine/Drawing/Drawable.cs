using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Whatever can be seen. Disabled, it is not drawn.</summary>
public abstract class Drawable : Layered
{
    [Setup] private Color tint = Color.White;

    /// <summary>Multiplies all colours; its alpha fades the whole.</summary>
    public Color Tint { get => tint; set => tint = value; }

    public float Alpha { get => tint.A; set => tint = tint with { A = value }; }

    /// <summary>The box around it in the object's own coordinates; empty when there is nothing to see.</summary>
    public abstract Bounds LocalBounds { get; }

    /// <summary>The upright box around it in the world.</summary>
    public Bounds Bounds => LocalBounds is { IsEmpty: false } local ? Bounds.Around(local, Object.ToWorld) : Bounds.Empty;

    internal MaskedLook? MaskedLook { get; set; }

    /// <summary>Draws it in the object's own coordinates. The painter adds place, tint, clipping and fading.</summary>
    protected internal abstract void Draw(Painter painter);
}
