using System.Numerics;

namespace Engine.Interface;

/// <summary>Knows how large its frame should be where content gives no size: a picture, a text, a row of buttons.</summary>
internal interface INaturalSize : IFramed
{
    /// <param name="given">Width and height as far as they are fixed; the others are not a number.</param>
    Vector2 FindSize(Vector2 given);
}
