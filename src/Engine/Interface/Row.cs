using System.Numerics;

namespace Engine.Interface;

/// <summary>Arranges its children side by side, from left to right.</summary>
public sealed class Row : Line
{
    private protected override Vector2 Direction => Vector2.UnitX;
}
