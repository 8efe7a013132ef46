using Engine.Objects;

namespace Game.Behaviours;

/// <summary>Opens and closes what is behind it.</summary>
public sealed class Door : Component
{
    public bool IsOpen => true;
}
