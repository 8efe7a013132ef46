using Engine.Objects;

namespace Game.Characters;

/// <summary>A person of the doll's house.</summary>
public class Character : Component
{
    /// <summary>How far in front of a person's own parts the things lie that stand on what she carries.</summary>
    public const int snappableSortingOrderOffset = 50;
}
