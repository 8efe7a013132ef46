using System.Numerics;

namespace Engine.Interface;

/// <summary>Arranges its children one below the other.</summary>
public sealed class Column : Line
{
    private protected override Vector2 Direction => -Vector2.UnitY;
}
