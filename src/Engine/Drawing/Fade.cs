using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Fades everything below it as one, so that no part shines through another.</summary>
public class Fade : Component
{
    [Setup] private float alpha = 1;

    /// <summary>1 solid, 0 gone.</summary>
    public float Alpha { get => alpha; set => alpha = value; }

    /// <summary>Prints all pictures below it in one ink: a doll is still known by her face, whatever she wears.</summary>
    public Ink? Ink { get; set; }

    /// <summary>The next one above, which counts as well.</summary>
    internal Fade? Outer { get; set; }
}
