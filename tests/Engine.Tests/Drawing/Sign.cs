/*
 * Draws red text into a fixed area of 8 by 2 units, so that a test can cover text outside a
 * canvas.
 */
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Tests.Drawing;

/// <summary>A text drawn in the world.</summary>
public sealed class Sign : Drawable
{
    public TextBlock Text { get; } = new() { Text = "HELLO", FontSize = 1.5f, Color = new Color(1, 0, 0) };

    public override Bounds LocalBounds => new(new(-4, -1), new(4, 1));

    protected internal override void Draw(Painter painter) => painter.Draw(Text, LocalBounds);
}
