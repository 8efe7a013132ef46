using System.Numerics;

namespace Engine.Content;

/// <summary>A component that items can stand on. With it the content check finds items in rooms that would fall to the floor.</summary>
public interface ICarriesItems
{
    /// <param name="position">The point where the item stands, relative to the root of this component's template.</param>
    bool Carries(Vector2 position);
}
