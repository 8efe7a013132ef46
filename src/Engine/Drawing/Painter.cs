using Engine.Objects;

namespace Engine.Drawing;

/// <summary>What drawables draw with, in their object's own coordinates, y up. It knows the place, tint and masks of the one that is drawing.</summary>
public sealed class Painter
{
    internal Painter() { }

    /// <summary>Draws a picture into a rectangle.</summary>
    /// <param name="unit">How long a picture unit is here: 0.01 in the world, 1 on the interface. The edges of stretched pictures go by it.</param>
    public void Draw(Picture picture, Bounds area, float unit, Fill fill = Fill.Stretch, Color? tint = null) { }

    /// <summary>Draws a text into its box, whose upper left corner is given by the area.</summary>
    public void Draw(TextBlock text, Bounds area) { }

    /// <summary>Fills a rectangle with a colour, its corners rounded if wanted.</summary>
    public void Paint(Bounds area, Color color, float rounding = 0) { }
}
