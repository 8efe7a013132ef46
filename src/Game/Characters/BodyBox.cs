using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Characters;

/// <summary>Fits a character's collider to the body while the character sits or lies.</summary>
public sealed class BodyBox : Component
{
    [Setup] private SceneObject hips = null!;
    [Setup] private SceneObject neck = null!;

    private Box? box;
    private Snappable? snappable;
    private Draggable? draggable;
    private (Vector2 Size, Vector2 Offset) standing;

    protected override void OnCreated()
    {
        box = Get<Box>();
        snappable = Get<Snappable>();
        if (box is not null) standing = (box.Size, box.Offset);
        snappable?.OnUnsnappedEvent += Stand;
        draggable = Get<Draggable>();
        draggable?.OnPickedUpEvent += Stand;
        draggable?.OnFallStartEvent += StandForFall;
    }

    protected override void OnDestroyed()
    {
        snappable?.OnUnsnappedEvent -= Stand;
        draggable?.OnPickedUpEvent -= Stand;
        draggable?.OnFallStartEvent -= StandForFall;
    }

    /// <summary>Fits the collider to a sitting body. The character's position is on the seat, and the legs hang below it.</summary>
    [Operation]
    public void Sit()
    {
        var legs = hips.LocalPosition.Y / 2;
        var body = standing.Size.Y - hips.LocalPosition.Y;
        Fit(new Vector2(standing.Size.X, legs + body), new Vector2(0, (body - legs) / 2));
    }

    /// <summary>
    /// Fits the collider to a body that sits on a cushion or in a bath. The legs stay outside, since a character rests on the lower edge
    /// of its collider. Does nothing for a character on a seat.
    /// </summary>
    [Operation]
    public void SitOnSurface()
    {
        if (snappable is { IsSnapped: true }) return;
        var body = standing.Size.Y - hips.LocalPosition.Y + Draggable.HairHeight;
        Fit(new Vector2(standing.Size.X, body), new Vector2(0, body / 2));
    }

    /// <summary>Fits the collider to a lying body. The neck is at the character's position, and the head points to the left.</summary>
    [Operation]
    public void Lie()
    {
        var height = standing.Size.Y;
        Fit(new Vector2(height, standing.Size.X), new Vector2(neck.LocalPosition.Y - height / 2, 0));
    }

    private void Stand() => Fit(standing.Size, standing.Offset);

    private void StandForFall(Vector3 foot) => Stand();

    private void Fit(Vector2 size, Vector2 offset)
    {
        if (box is not null)
        {
            box.Size = size;
            box.Offset = offset;
        }
    }
}
