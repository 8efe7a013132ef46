using System.Numerics;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.Kitchen.Recipes;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Meals;

/// <summary>Food that people eat when it is let go at their mouth.</summary>
public sealed class Edible : Component, IMayRefuseToSnap
{
    public const string OnConsumedTrigger = "OnConsumed";

    private static readonly Collider[] around = new Collider[32];

    private Animator? animator;
    private Draggable draggable = null!;
    private Snappable? snappable;
    private bool canBeConsumed; // only in the moment in which it is let go

    protected override void OnCreated()
    {
        (animator, snappable) = (Get<Animator>(), Get<Snappable>());
        draggable = this.Need<Draggable>();
        draggable.OnPickedUpEvent += MarkAsCannotBeConsumed;
        draggable.OnDraggedEndEvent += MarkAsCanBeConsumed;
        draggable.OnDroppedEvent += MarkAsCannotBeConsumed;
        draggable.OnFallStartEvent += MarkAsCannotBeConsumed;
        snappable?.OnSnappedEvent += MarkAsCannotBeConsumed;
    }

    protected override void OnDestroyed()
    {
        draggable.OnPickedUpEvent -= MarkAsCannotBeConsumed;
        draggable.OnDraggedEndEvent -= MarkAsCanBeConsumed;
        draggable.OnDroppedEvent -= MarkAsCannotBeConsumed;
        draggable.OnFallStartEvent -= MarkAsCannotBeConsumed;
        snappable?.OnSnappedEvent -= MarkAsCannotBeConsumed;
    }

    /// <summary>
    /// Whether it is eaten if it is let go here. Full on a mouth always, so that it never lands in a hand that she holds before her face while she chews;
    /// at the edge of a mouth only if no hand and no plate is nearer.
    /// </summary>
    bool IMayRefuseToSnap.RefusesToSnap => FindMouth() is not null;

    /// <summary>Let go: at a mouth that takes it, it does not fall.</summary>
    public void MarkAsCanBeConsumed(ref bool shouldFall)
    {
        if (!shouldFall) return;
        canBeConsumed = true;
        if (FindMouth() is not { } mouth) return;
        shouldFall = false;
        mouth.ConsumeTarget(this);
    }

    public void MarkAsCannotBeConsumed() => canBeConsumed = false;

    public void MarkAsCannotBeConsumed(Vector3 destination) => MarkAsCannotBeConsumed();

    /// <summary>Begins to vanish, bite by bite; false if nobody may eat it now.</summary>
    public bool DestroyEdible()
    {
        if (!canBeConsumed) return false;
        canBeConsumed = false;
        Get<Ingredient>()?.IsBeingUsedUp = true;
        draggable.SetSortingLayerAndOrder(World.SelectedSortingLayer, World.SelectedSortingOrder);
        StartRoutine(Vanish());
        return true;
    }

    /// <summary>The end of the clip in which it is eaten.</summary>
    [Operation]
    public void EatAnimationCompleted()
    {
        draggable.Drop();
        Object.Destroy();
    }

    /// <summary>The clip says when it is eaten up. Whatever may come in between, nothing of it is left.</summary>
    private IEnumerator<Wait> Vanish()
    {
        try
        {
            yield return animator.Play(OnConsumedTrigger);
            EatAnimationCompleted();
        }
        finally { Object.Destroy(); }
    }

    private IMouth? FindMouth()
    {
        if (Get<Collider>() is not { } shape) return null;
        IMouth? atItsEdge = null;
        var count = Space.Touching(shape, around);
        for (var i = 0; i < count; i++)
        {
            if (around[i].Get<IMouth>() is not { IsOpen: true } mouth) continue;
            var lips = around[i].Bounds;
            if (lips.Contains(shape.Bounds.Center) || lips.Contains(Object.Position.Flat()) || shape.Bounds.Contains(lips.Center)) return mouth;
            atItsEdge ??= mouth;
        }
        return atItsEdge is not null && snappable is not null && SnapCoordinator.FindNearestSnapPointForSnappable(snappable) is not null ? null : atItsEdge;
    }
}
