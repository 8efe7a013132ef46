using System.Numerics;
using Engine.Content;
using Engine.Objects;

namespace Engine.Tests.Content;

/// <summary>A unit wide to both sides of its place.</summary>
public sealed class Tray : Component, ICarriesThings
{
    public bool Carries(Vector2 place) => place.Y == 0 && Math.Abs(place.X) <= 1;
}
