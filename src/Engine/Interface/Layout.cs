using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Arranges the children of its object; inactive ones take no space. While it is disabled, all stay where they are.</summary>
public abstract class Layout : Component, INaturalSize
{
    [Setup] private Edges padding;

    /// <summary>The space between the frame's edges and its children.</summary>
    public Edges Padding { get => padding; set => Change(ref padding, value); }

    protected override void OnEnabled() => Frame.Of(Object).Invalidate();

    Vector2 INaturalSize.MeasureSize(Vector2 given) => MeasureContent(given - padding.Size) + padding.Size;

    /// <summary>Gives every child its position.</summary>
    internal void Arrange(Vector2 size) => ArrangeWithin(size - padding.Size, new Vector2(padding.Left, -padding.Top));

    private protected abstract Vector2 MeasureContent(Vector2 given);

    /// <param name="size">The space for the children.</param>
    /// <param name="corner">The vector from the frame's upper left corner to that of the space.</param>
    private protected abstract void ArrangeWithin(Vector2 size, Vector2 corner);

    private protected static bool IsArranged(SceneObject child) => child is { Active: true, Frame: not null };

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Frame.Of(Object).Invalidate();
    }
}
