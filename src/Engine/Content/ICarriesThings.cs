using System.Numerics;

namespace Engine.Content;

/// <summary>A component that things can stand on. With it the content check finds things in rooms that would fall to the floor.</summary>
public interface ICarriesThings
{
    /// <param name="position">The point where the thing stands, relative to the root of this component's template.</param>
    bool Carries(Vector2 position);
}
