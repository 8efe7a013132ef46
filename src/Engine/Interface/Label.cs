using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Shows a text on the interface.</summary>
public sealed class Label : Drawable, INaturalSize, ITouchable
{
    private static readonly Color DefaultColor = Color.Parse("#3B2A4A");

    [Setup] private string text = "";
    [Setup] private float size = 44;
    [Setup] private float? minSize;
    [Setup] private Color color = DefaultColor;
    [Setup] private Color? outline;
    [Setup] private bool wraps = true;
    [Setup] private TextAlign horizontalAlign = TextAlign.Middle;
    [Setup] private TextAlign verticalAlign = TextAlign.Middle;
    [Setup] private Edges margins; // kept free around the text
    [Setup] private bool catchesPointer = true;

    private readonly TextBlock block = new();
    private bool isUpToDate;

    public string Text { get => text; set => Change(ref text, value); }

    /// <summary>The font size in interface units.</summary>
    public float Size { get => size; set => Change(ref size, value); }

    /// <summary>The size down to which the font may shrink until the text fits; null if it must not shrink.</summary>
    public float? MinSize { get => minSize; set => Change(ref minSize, value); }

    public Color Color { get => color; set => Change(ref color, value); }

    /// <summary>The colour of the outline that keeps text readable in front of pictures; null for none.</summary>
    public Color? Outline { get => outline; set => Change(ref outline, value); }

    public TextAlign VerticalAlign { get => verticalAlign; set => Change(ref verticalAlign, value); }

    /// <summary>Whether the label catches the pointer. If not, the pointer reaches what lies behind it.</summary>
    public bool CatchesPointer { get => catchesPointer; set => catchesPointer = value; }

    public override Bounds LocalBounds => Frame.Of(Object).Area;

    /// <summary>The text, laid out in the frame as it is now.</summary>
    internal TextBlock Block => LayOut(Frame.Of(Object).Size);

    /// <summary>The upper left corner of the area for the text.</summary>
    internal Vector2 Corner
    {
        get
        {
            var area = Frame.Of(Object).Area;
            return new Vector2(area.Min.X + margins.Left, area.Max.Y - margins.Top);
        }
    }

    Vector2 INaturalSize.MeasureSize(Vector2 given) => LayOut(given).Size + margins.Size;

    protected internal override void Draw(Painter painter)
    {
        var block = Block;
        painter.Draw(block, new Bounds(Corner - new Vector2(0, block.Box.Y), Corner + new Vector2(block.Box.X, 0)));
    }

    private TextBlock LayOut(Vector2 given)
    {
        block.Box = given - margins.Size;
        if (isUpToDate) return block;
        isUpToDate = true;
        block.Text = text;
        block.FontSize = size;
        block.MinFontSize = minSize ?? size;
        block.Color = color;
        block.Outline = outline;
        block.Wraps = wraps;
        block.HorizontalAlign = horizontalAlign;
        block.VerticalAlign = verticalAlign;
        return block;
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        isUpToDate = false;
        Frame.Of(Object).OnContentChanged();
    }
}
