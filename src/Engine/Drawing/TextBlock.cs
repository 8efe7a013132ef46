using System.Numerics;

namespace Engine.Drawing;

/// <summary>A text laid out in a box: shaped, wrapped, aligned, and made smaller until it fits if it may be. Sizes are those of whoever draws it.</summary>
public sealed class TextBlock
{
    public string Text { get; set; } = "";

    /// <summary>Width and height to stay within; infinite where nothing limits it.</summary>
    public Vector2 Box { get; set; } = new(float.PositiveInfinity);

    /// <summary>Height of the letters, from one line to the next about 1.2 of it.</summary>
    public float FontSize { get; set; } = 48;

    /// <summary>How small the letters may become to fit the box; as they are, if it isn't less than their size.</summary>
    public float SmallestFontSize { get; set; } = float.PositiveInfinity;

    public bool IsBold { get; set; } = true;

    /// <summary>Whether long lines continue on the next one.</summary>
    public bool Wraps { get; set; } = true;

    public Color Color { get; set; } = Color.White;

    /// <summary>The colour of the line around the letters.</summary>
    public Color? Outline { get; set; }

    /// <summary>How far the line reaches out of the letters.</summary>
    public float OutlineWidth { get; set; } = 4;

    public TextAlign Across { get; set; } = TextAlign.Middle;

    public TextAlign Down { get; set; } = TextAlign.Middle;

    /// <summary>Width and height that the text takes.</summary>
    public Vector2 Size => default;

    /// <summary>The size of the letters after they were made to fit.</summary>
    public float FittedFontSize => FontSize;

    /// <summary>Where the caret stands before the letter of that number: x and the line's middle, from the box's upper left, y up.</summary>
    public Vector2 CaretAt(int index) => default;

    /// <summary>The letter before which the caret goes when the box is touched there.</summary>
    public int IndexAt(Vector2 point) => 0;
}
