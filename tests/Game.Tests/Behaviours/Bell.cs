using Engine.Objects;

namespace Game.Tests.Behaviours;

/// <summary>Counts how often content rings it.</summary>
public sealed class Bell : Component
{
    public int Rings { get; private set; }

    [Operation]
    public void Ring() => Rings++;

    /// <summary>Returns how often the bell of a child object has rung.</summary>
    public static int CountRings(SceneObject parent, string child) => parent.Child(child)!.Get<Bell>()!.Rings;
}
