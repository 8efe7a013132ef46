using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Puts the frames right below it in order; what is switched off takes no room. Disabled, it leaves them where they are.</summary>
public abstract class Layout : Component, INaturalSize
{
    [Setup] private Edges padding;

    /// <summary>Room between the edges and what is inside.</summary>
    public Edges Padding { get => padding; set => Change(ref padding, value); }

    protected override void OnEnabled() => Frame.Of(Object).Invalidate();

    Vector2 INaturalSize.FindSize(Vector2 given) => FindSize(given - padding.Size) + padding.Size;

    /// <summary>Gives every child its place.</summary>
    internal void Arrange(Vector2 size) => ArrangeWithin(size - padding.Size, new Vector2(padding.Left, -padding.Top));

    private protected abstract Vector2 FindSize(Vector2 given);

    /// <param name="size">The room for the children.</param>
    /// <param name="corner">From the frame's upper left corner to that of the room.</param>
    private protected abstract void ArrangeWithin(Vector2 size, Vector2 corner);

    private protected static bool TakesPart(SceneObject child) => child is { Active: true, Frame: not null };

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Frame.Of(Object).Invalidate();
    }
}
