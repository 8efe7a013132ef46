using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Fades everything below it as one, so that no part shines through another.</summary>
public class Fade : Component
{
    [Setup] private float alpha = 1;
    [Setup] private Color tint = Color.White;

    /// <summary>1 solid, 0 gone.</summary>
    public float Alpha { get => alpha; set => alpha = value; }

    /// <summary>Multiplies the colours of everything below it: a dark one makes a silhouette of a doll, whatever she wears.</summary>
    public Color Tint { get => tint; set => tint = value; }

    /// <summary>The next one above, which counts as well.</summary>
    internal Fade? Outer { get; set; }
}
