using System.Numerics;
using Engine.Animation;
using Engine.Objects;
using Game.Behaviours.Furniture;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Recipes;

/// <summary>A product of a recipe. It is shown for a moment, and then falls into place, unless the player takes it before.</summary>
public sealed class RecipeProduct : Component
{
    private const string OnCreatedTrigger = "OnProductCreated";
    private const float MoveAsideDuration = 0.3f;

    private Base? _base;
    private Animator? animator;
    private Draggable? draggable;
    private Snappable? snappable;
    private bool wasTaken;

    /// <summary>Raised when the product has been shown long enough.</summary>
    public event Action? onCombinationAnimationCompleted;

    public bool HasCompletedCombineAnimation { get; private set; }

    /// <summary>Whether the product is being shown, and hasn't fallen into place yet.</summary>
    internal bool IsBeingShown { get; private set; }

    protected override void OnCreated()
    {
        _base = Get<Base>();
        animator = Get<Animator>();
        draggable = Get<Draggable>();
        snappable = Get<Snappable>();
        if (draggable is null) return;
        draggable.Stabilize(unmute: false);
        draggable.OnPickedUpEvent += MarkAsTaken;
    }

    /// <summary>Lets the product fall if its clip was interrupted, because the clip doesn't continue.</summary>
    protected override void OnEnabled()
    {
        if (IsBeingShown) CombineAnimationCompleted();
    }

    protected override void OnDestroyed()
    {
        Draggable.OnAnyDraggedStartEvent -= ResetZIndexSortingState;
        draggable?.OnPickedUpEvent -= MarkAsTaken;
    }

    /// <summary>Starts to show the product. It stays in front of its ingredients until the player drags an item.</summary>
    /// <param name="shouldTurnOnAutoSort">Whether its depth follows its position after that.</param>
    public void Created(bool shouldTurnOnAutoSort)
    {
        IsBeingShown = true;
        _base?.TurnOffZIndexAutoSort();
        if (shouldTurnOnAutoSort) Draggable.OnAnyDraggedStartEvent += ResetZIndexSortingState;
        if (IsActiveAndEnabled) StartRoutine(PlayCreatedAnimation());
        else CombineAnimationCompleted();
    }

    /// <summary>Moves aside while it is shown, because several products were made at the same place.</summary>
    public void MoveAside(float distance)
    {
        if (!IsBeingShown) return;
        var destination = Object.Position + new Vector3(distance, 0, 0);
        if (Object.Parent is null) _base?.LerpTo(destination, MoveAsideDuration);
        else Object.Position = destination; // at once, since the player may carry the pot away
    }

    /// <summary>Lets the product fall into place. Called at the end of its clip.</summary>
    [Operation]
    public void CombineAnimationCompleted()
    {
        if (HasCompletedCombineAnimation) return;
        IsBeingShown = false;
        HasCompletedCombineAnimation = true;
        onCombinationAnimationCompleted.Raise();
        foreach (var door in Object.AllBelow<Door>(inactiveToo: true)) door.Initialize();
        if (wasTaken) return;
        _base?.StopLerping();
        var shouldFall = true;
        snappable?.Snap(ref shouldFall);
        if (!shouldFall) return;
        if (Object.Parent?.Get<Surface>() is { } surface) draggable?.Land(surface); // in a pot, which the player may be carrying
        else foreach (var item in Object.AllBelow<Draggable>(inactiveToo: true)) item.Fall();
    }

    private IEnumerator<Wait> PlayCreatedAnimation()
    {
        yield return animator.Play(OnCreatedTrigger);
        CombineAnimationCompleted();
    }

    private void MarkAsTaken() => wasTaken = true;

    /// <summary>Lets the depth follow the position again, except in containers and at snap points, which determine it.</summary>
    private void ResetZIndexSortingState(Draggable dragged)
    {
        Draggable.OnAnyDraggedStartEvent -= ResetZIndexSortingState;
        if (snappable is not { IsSnapped: true } && Object.Parent?.FindAbove<Container>() is null) _base?.TurnOnZIndexAutoSort();
    }
}
