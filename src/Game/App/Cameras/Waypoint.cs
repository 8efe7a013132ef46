using System.Numerics;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>Marks a position in a scene.</summary>
public sealed class Waypoint : Component
{
    public Vector3 GetPosition() => Object.Position;
}
