using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Something that can be drawn into textures of any size: a drawing, a photo, a text.</summary>
internal interface ITextureSource
{
    TextureSet Textures { get; }

    /// <summary>The width and height in its own units.</summary>
    Vector2 Extent { get; }

    /// <summary>The number of pixels per unit beyond which it doesn't get any sharper.</summary>
    float MaxDensity { get; }

    /// <summary>Whether the drawing thread draws it at once. Otherwise worker threads do, so drawing it must be thread-safe.</summary>
    bool IsDrawnAtOnce { get; }

    /// <summary>Whether there may be thousands of its kind. It is then drawn only when it is seen, and not in advance.</summary>
    bool IsDrawnOnDemand => false;

    /// <summary>Draws it with its top left at (0, 0) and one pixel per unit.</summary>
    void Paint(SKCanvas canvas);
}
