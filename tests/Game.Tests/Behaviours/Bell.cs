using Engine.Objects;

namespace Game.Tests.Behaviours;

/// <summary>Rings when content asks it to, and counts.</summary>
public sealed class Bell : Component
{
    public int Rings { get; private set; }

    [Operation]
    public void Ring() => Rings++;
}
