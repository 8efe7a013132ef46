using System.Numerics;
using Engine.Content;
using Engine.Objects;

namespace Engine.Tests.Content;

/// <summary>Carries what lies up to one unit left or right of its own position.</summary>
public sealed class Tray : Component, ICarriesItems
{
    public bool Carries(Vector2 place) => place.Y == 0 && Math.Abs(place.X) <= 1;
}
