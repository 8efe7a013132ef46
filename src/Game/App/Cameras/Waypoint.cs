using System.Numerics;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>A point of a scene that others ask for.</summary>
public sealed class Waypoint : Component
{
    public Vector3 GetPosition() => Object.Position;
}
