using Engine.Objects;

namespace Game.Tests.Behaviours;

/// <summary>Counts how often content rings it.</summary>
public sealed class Bell : Component
{
    public int Rings { get; private set; }

    [Operation]
    public void Ring() => Rings++;
}
