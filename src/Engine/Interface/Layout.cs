using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Puts the frames right below it side by side. Disabled, it leaves them where they are.</summary>
public abstract class Layout : Component, INaturalSize
{
    [Setup] private Edges padding;

    /// <summary>Room between the edges and what is inside.</summary>
    public Edges Padding { get => padding; set => Change(ref padding, value); }

    Vector2 INaturalSize.FindSize(Vector2 given) => default;

    internal void Arrange(Bounds area, IReadOnlyList<SceneObject> children) { }

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Object.Frame!.Invalidate();
    }
}
