using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Fades its object and everything below it in the tree as one picture, so that no part shines through another.</summary>
public class Fade : Component
{
    [Setup] private float alpha = 1;

    /// <summary>The opacity: 1 is opaque, 0 invisible.</summary>
    public float Alpha { get => alpha; set => alpha = value; }

    /// <summary>Replaces the colours of all pictures below it by two tones; null for their own colours.</summary>
    public Duotone? Duotone { get; set; }

    /// <summary>The next fade above it, which applies as well.</summary>
    internal Fade? Outer { get; set; }
}
