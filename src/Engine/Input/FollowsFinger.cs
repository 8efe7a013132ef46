using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Engine.Input;

/// <summary>Moves its object along with the finger that pressed it.</summary>
public sealed class FollowsFinger : Component, IPointerDown, IDrag
{
    private Vector2 grabOffset; // from the finger to the object

    void IPointerDown.OnPointerDown(Press press) => grabOffset = Object.Position.Flat() - press.WorldPosition;

    void IDrag.OnDrag(Press press) => Object.Position = new Vector3(press.WorldPosition + grabOffset, Object.Position.Z);
}
