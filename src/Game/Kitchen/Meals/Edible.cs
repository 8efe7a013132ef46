using System.Numerics;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.Kitchen.Recipes;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Meals;

/// <summary>Food that characters eat when it is dropped at their mouth.</summary>
public sealed class Edible : Component, ISnapFilter
{
    public const string OnConsumedTrigger = "OnConsumed";

    private static readonly Collider[] contacts = new Collider[32];

    private Animator? animator;
    private Draggable draggable = null!;
    private Snappable? snappable;
    private bool canBeConsumed; // only in the moment in which it is dropped

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        snappable = Get<Snappable>();
        draggable = this.GetRequired<Draggable>();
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
    /// Whether the food would be eaten if it were dropped here. Right on a mouth it always is, even if a hand is in front of the face.
    /// At the edge of a mouth it is eaten only if it can't snap to a hand or a plate.
    /// </summary>
    bool ISnapFilter.PreventsSnapping => FindMouth() is not null;

    /// <summary>Handles a drop: if a mouth takes the food, it doesn't fall. Food near the spot of its tutorial isn't eaten.</summary>
    public void MarkAsCanBeConsumed(ref bool shouldFall)
    {
        if (!shouldFall || Object.Components.Any(part => part != this && part is ISnapFilter { PreventsSnapping: true })) return;
        canBeConsumed = true;
        if (FindMouth() is not { } mouth) return;
        shouldFall = false;
        mouth.ConsumeTarget(this);
    }

    public void MarkAsCannotBeConsumed() => canBeConsumed = false;

    public void MarkAsCannotBeConsumed(Vector3 destination) => MarkAsCannotBeConsumed();

    /// <summary>Starts to eat the food. Returns false if it can't be eaten now.</summary>
    public bool DestroyEdible()
    {
        if (!canBeConsumed) return false;
        canBeConsumed = false;
        Get<Ingredient>()?.IsBeingUsedUp = true;
        draggable.SetSortingLayerAndOrder(World.SelectedSortingLayer, World.SelectedSortingOrder);
        StartRoutine(PlayEatAnimation());
        return true;
    }

    /// <summary>Destroys the food. Called at the end of its clip.</summary>
    [Operation]
    public void EatAnimationCompleted()
    {
        draggable.Drop();
        Object.Destroy();
    }

    /// <summary>Plays the clip in which the food is eaten. The food is destroyed even if that is interrupted.</summary>
    private IEnumerator<Wait> PlayEatAnimation()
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
        if (Get<Collider>() is not { } collider) return null;
        IMouth? mouthAtEdge = null;
        var count = Space.Touching(collider, contacts);
        for (var i = 0; i < count; i++)
        {
            if (contacts[i].Get<IMouth>() is not { CanEat: true } mouth) continue;
            var mouthBounds = contacts[i].Bounds;
            if (mouthBounds.Contains(collider.Bounds.Center) || mouthBounds.Contains(Object.Position.Flat())
                || collider.Bounds.Contains(mouthBounds.Center))
                return mouth;
            mouthAtEdge ??= mouth;
        }
        return mouthAtEdge is not null && snappable is not null && SnapCoordinator.FindNearestSnapPointForSnappable(snappable) is not null
            ? null : mouthAtEdge;
    }
}
