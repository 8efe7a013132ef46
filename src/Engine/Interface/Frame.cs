using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>The place of an interface object within its parent: anchors, pivot, position and size, with y up.</summary>
public sealed class Frame
{
    /// <summary>Lays the object out if anything around it changed; called before its place is read.</summary>
    internal void Settle() { }

    /// <summary>Code moved the object directly.</summary>
    internal void WasPlaced(Vector3 localPosition) { }

    internal void ChildrenChanged() { }

    internal void ParentChanged() { }

    internal Frame CopyFor(SceneObject copy) => new();
}
