using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A drawing as shapes, which are sharp at any size.</summary>
/// <param name="Size">The width and height in picture units.</param>
/// <param name="Slices">The edges of a stretchable picture; null for all others.</param>
/// <param name="VisibleArea">
/// The box around everything visible, from the upper left. Many pictures have empty edges so that they can replace one another.
/// </param>
/// <param name="SolidColor">The colour of a picture that is only a filled rectangle; transparent for all others.</param>
/// <param name="Shapes">The shapes in Skia's own serialized form.</param>
public sealed record VectorPicture(SKSize Size, NineSlice? Slices, SKRect VisibleArea, SKColor SolidColor, ReadOnlyMemory<byte> Shapes)
{
    /// <summary>
    /// Returns a new copy of the shapes, to be drawn with their top left at (0, 0) and one pixel per unit. Can be called from any thread.
    /// The caller has to dispose it.
    /// </summary>
    public SKPicture Open() => SKPicture.Deserialize(Shapes.Span) ?? throw new InvalidDataException("The picture's shapes are damaged.");
}
