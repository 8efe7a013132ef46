using System.Numerics;

namespace Engine.Content;

/// <summary>A component that things stand on. The check of all content asks it whether what a room lays there would stay there.</summary>
public interface ICarriesThings
{
    /// <param name="place">Where the thing would touch it, measured in its ready-made tree.</param>
    bool Carries(Vector2 place);
}
