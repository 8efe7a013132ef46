using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Shows a picture on the interface, as large as its frame. A frame without a given size takes that of the picture.</summary>
public sealed class Image : Drawable, INaturalSize, ITouchable
{
    [Setup] private Picture? picture;
    [Setup] private float edgeScale = 1;
    [Setup] private bool keepsAspectRatio = true;
    [Setup] private bool coversFrame; // also keeps the picture's proportions, but leaves no gap: what doesn't fit is cut off
    [Setup] private bool catchesPointer = true;

    /// <summary>The picture to show. If it is null, nothing is drawn, but the image can still be pressed.</summary>
    public Picture? Picture
    {
        get => picture;
        set
        {
            if (picture == value) return;
            picture = value;
            Frame.Of(Object).OnContentChanged();
        }
    }

    /// <summary>Shown instead of <see cref="Picture"/> until this is null again.</summary>
    internal Picture? Replacement { get; set; }

    /// <summary>The scale at which the edges of a stretchable picture are drawn.</summary>
    public float EdgeScale { get => edgeScale; set => edgeScale = value; }

    /// <summary>Whether a picture that isn't stretchable keeps its proportions, centred in the frame, instead of filling it.</summary>
    public bool KeepsAspectRatio { get => keepsAspectRatio; set => keepsAspectRatio = value; }

    public bool CoversFrame { get => coversFrame; set => coversFrame = value; }

    /// <summary>Whether the image catches the pointer. If not, the pointer reaches what lies behind it.</summary>
    public bool CatchesPointer { get => catchesPointer; set => catchesPointer = value; }

    public override Bounds LocalBounds => Frame.Of(Object).Area;

    /// <summary>Gives the frame the size of the picture.</summary>
    [Operation]
    public void SetNativeSize() => Frame.Of(Object).Size = picture?.Size ?? default;

    /// <summary>Adapts the frame's width to the picture's proportions. The height stays.</summary>
    public void FitWidth()
    {
        if (picture is null) return;
        var frame = Frame.Of(Object);
        frame.Size = frame.Size with { X = frame.Size.Y * picture.Size.X / picture.Size.Y };
    }

    Vector2 INaturalSize.MeasureSize(Vector2 given) => picture?.Size ?? default;

    protected internal override void Draw(Painter painter)
    {
        if ((Replacement ?? picture) is not { } shown) return;
        var area = LocalBounds;
        if (coversFrame)
        {
            painter.Draw(shown, area, 1, Fill.Cover);
            return;
        }
        var fit = area.Size / shown.Size;
        if (keepsAspectRatio && shown.Slices is null)
        {
            var half = shown.Size * (Math.Min(fit.X, fit.Y) / 2);
            area = new Bounds(area.Center - half, area.Center + half);
        }
        // The edges shrink with a frame that is smaller than the picture in both directions, so that a small round button stays round.
        painter.Draw(shown, area, Math.Min(edgeScale, Math.Max(fit.X, fit.Y)), Fill.SlicesOrStretch);
    }
}
