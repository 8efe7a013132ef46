using Engine.Drawing;
using Engine.Objects;

namespace Engine.Tests.Drawing;

/// <summary>Counts how often it is drawn, and can throw while being drawn.</summary>
public sealed class DrawCounter : Drawable
{
    public int DrawCount { get; private set; }

    public bool Fails { get; set; }

    public override Bounds LocalBounds => new(new(-1), new(1));

    protected internal override void Draw(Painter painter)
    {
        DrawCount++;
        if (Fails) throw new InvalidOperationException("out of ink");
    }
}
