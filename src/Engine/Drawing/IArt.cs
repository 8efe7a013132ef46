using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Something that can be turned into textures of any size: a drawing, a photo, a text.</summary>
internal interface IArt
{
    TextureSet Textures { get; }

    /// <summary>Width and height in its own units.</summary>
    Vector2 Extent { get; }

    /// <summary>Pixels a unit beyond which it gets no sharper.</summary>
    float FinestDensity { get; }

    /// <summary>Drawn on the spot, by the drawing thread; everything else is drawn by others, and any thread may draw it.</summary>
    bool IsQuick { get; }

    /// <summary>There may be thousands: it is drawn when it is seen, and not in time for that.</summary>
    bool IsOneOfMany => false;

    /// <summary>Draws it with its top left at (0, 0), one unit a pixel.</summary>
    void Paint(SKCanvas canvas);
}
