using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel.Snapping;

namespace Game.Characters;

/// <summary>Keeps the box in which a person can be touched around her while she sits or lies, until she gets up.</summary>
public sealed class BodyBox : Component
{
    [Setup] private SceneObject hips = null!;
    [Setup] private SceneObject neck = null!;

    private Box? box;
    private Snappable? snappable;
    private (Vector2 Size, Vector2 Offset) standing;

    protected override void OnCreated()
    {
        (box, snappable) = (Get<Box>(), Get<Snappable>());
        if (box is not null) standing = (box.Size, box.Offset);
        snappable?.OnUnsnappedEvent += Stand;
    }

    protected override void OnDestroyed() => snappable?.OnUnsnappedEvent -= Stand;

    /// <summary>The seat is on her own point, and her legs hang down.</summary>
    [Operation]
    public void Sit()
    {
        var (legs, body) = (hips.LocalPosition.Y / 2, standing.Size.Y - hips.LocalPosition.Y);
        Fit(new Vector2(standing.Size.X, legs + body), new Vector2(0, (body - legs) / 2));
    }

    /// <summary>Her neck is on her own point, and her head points to the left.</summary>
    [Operation]
    public void Lie()
    {
        var height = standing.Size.Y;
        Fit(new Vector2(height, standing.Size.X), new Vector2(neck.LocalPosition.Y - height / 2, 0));
    }

    private void Stand() => Fit(standing.Size, standing.Offset);

    private void Fit(Vector2 size, Vector2 offset)
    {
        if (box is not null) (box.Size, box.Offset) = (size, offset);
    }
}
