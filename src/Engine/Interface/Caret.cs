using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Draws the caret of a text field, or the selection if there is one.</summary>
internal sealed class Caret : Drawable
{
    private const float Thickness = 5;
    private const float Gap = 2; // units between the caret and the letter before it
    private const double BlinkTime = 0.5;

    private static readonly Color SelectionColor = Color.Parse("#7CC8F266");

    private int lastCaret;
    private double movedAt;

    public Label Label { get; set; } = null!;

    public TextEditor Editor { get; set; } = null!;

    public override Bounds LocalBounds => Frame.Of(Label.Object).Area;

    protected internal override void Draw(Painter painter)
    {
        var half = new Vector2(0, Label.Block.FittedFontSize * 0.55f);
        var (start, end) = Editor.Selection;
        if (start != end)
        {
            painter.FillRectangle(new Bounds(GetPosition(start) - half, GetPosition(end) + half), SelectionColor, Thickness);
            return;
        }
        // The caret doesn't blink while it moves.
        if (Editor.Caret != lastCaret)
        {
            lastCaret = Editor.Caret;
            movedAt = Time.Real;
        }
        if ((Time.Real - movedAt) % (2 * BlinkTime) >= BlinkTime) return;
        var position = GetPosition(start) + new Vector2(Gap, 0);
        half.X = Thickness / 2;
        painter.FillRectangle(new Bounds(position - half, position + half), Label.Color, Thickness / 2);
    }

    private Vector2 GetPosition(int letter) => Label.Corner + Label.Block.GetCaretPosition(letter);
}
