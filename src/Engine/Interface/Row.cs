using System.Numerics;

namespace Engine.Interface;

/// <summary>Children side by side, from left to right.</summary>
public sealed class Row : Line
{
    private protected override Vector2 Direction => Vector2.UnitX;
}
