using System.Numerics;
using Engine.Objects;

namespace Game.Behaviours;

/// <summary>Flies its object to a place.</summary>
public sealed class MoveToPosition : Component
{
    public void MoveTo(Vector3 position) => Object.Position = position;

    public void Stop() { }
}
