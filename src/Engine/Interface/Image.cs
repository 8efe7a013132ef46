using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A picture on the interface, as large as its frame allows. Without a given size the frame is as large as the picture.</summary>
public sealed class Image : Drawable, INaturalSize, ITouchable
{
    [Setup] private Picture? picture;
    [Setup] private float edgeScale = 1;
    [Setup] private bool keepsShape = true;
    [Setup] private bool coversFrame; // keeps its shape too, but leaves no gap: what is too wide or too high is cut off
    [Setup] private bool catchesPointer = true;

    /// <summary>Without one nothing is seen, but it can still be pressed.</summary>
    public Picture? Picture
    {
        get => picture;
        set
        {
            if (picture == value) return;
            picture = value;
            Frame.Of(Object).ContentChanged();
        }
    }

    /// <summary>Shown for now in place of the picture, which comes back when this is gone.</summary>
    internal Picture? Instead { get; set; }

    /// <summary>How large the edges of a stretched picture are drawn.</summary>
    public float EdgeScale { get => edgeScale; set => edgeScale = value; }

    /// <summary>Whether a picture that isn't made for stretching is drawn undistorted in the frame's middle, or fills all of it.</summary>
    public bool KeepsShape { get => keepsShape; set => keepsShape = value; }

    public bool CoversFrame { get => coversFrame; set => coversFrame = value; }

    /// <summary>Whether it can be pressed; if not, what lies behind is.</summary>
    public bool CatchesPointer { get => catchesPointer; set => catchesPointer = value; }

    public override Bounds LocalBounds => Frame.Of(Object).Area;

    /// <summary>Gives the frame the size of the picture.</summary>
    [Operation]
    public void SetNativeSize() => Frame.Of(Object).Size = picture?.Size ?? default;

    /// <summary>Keeps the height of the frame, and makes it as wide as the picture is then.</summary>
    public void FitWidth()
    {
        if (picture is null) return;
        var frame = Frame.Of(Object);
        frame.Size = frame.Size with { X = frame.Size.Y * picture.Size.X / picture.Size.Y };
    }

    Vector2 INaturalSize.FindSize(Vector2 given) => picture?.Size ?? default;

    protected internal override void Draw(Painter painter)
    {
        if ((Instead ?? picture) is not { } shown) return;
        var area = LocalBounds;
        if (coversFrame)
        {
            painter.Draw(shown, area, 1, Fill.Cover);
            return;
        }
        var fit = area.Size / shown.Size;
        if (keepsShape && shown.Slices is null)
        {
            var half = shown.Size * (Math.Min(fit.X, fit.Y) / 2);
            area = new Bounds(area.Center - half, area.Center + half);
        }
        // A frame smaller than the picture both ways makes the edges smaller too, so that a small round button stays round.
        painter.Draw(shown, area, Math.Min(edgeScale, Math.Max(fit.X, fit.Y)), Fill.Slices);
    }
}
