using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A picture as it was drawn, in shapes that are sharp at any size: how large it is, how it stretches, and the shapes themselves.</summary>
/// <param name="Size">Width and height in picture units.</param>
/// <param name="Slices">Null for a picture that isn't made to be stretched.</param>
/// <param name="Drawn">The box around all that is drawn, from its upper left: many pictures have air around it, so that they can take one another's place.</param>
/// <param name="OnlyColor">What it is filled with if it is nothing but a rectangle as large as itself; clear for all others.</param>
/// <param name="Shapes">The drawing in Skia's own serialized form.</param>
public sealed record VectorPicture(SKSize Size, NineSlice? Slices, SKRect Drawn, SKColor OnlyColor, ReadOnlyMemory<byte> Shapes)
{
    /// <summary>A new copy of the drawing, ready to be drawn with its top left at (0, 0), one unit a pixel. Any thread may ask; the caller disposes it.</summary>
    public SKPicture Open() => SKPicture.Deserialize(Shapes.Span) ?? throw new InvalidDataException("The picture's shapes are damaged.");
}
