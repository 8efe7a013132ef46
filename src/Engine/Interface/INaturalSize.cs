using System.Numerics;

namespace Engine.Interface;

/// <summary>Computes the size of a frame for which content gives none, such as that of a picture, a text or a row of buttons.</summary>
internal interface INaturalSize : IFramed
{
    /// <param name="given">The width and height as far as they are fixed; NaN where they aren't.</param>
    Vector2 MeasureSize(Vector2 given);
}
