using System.Numerics;
using Engine.Animation;
using Engine.Objects;
using Game.Behaviours.Furniture;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Recipes;

/// <summary>Something that was just made. It shows itself for a moment, then falls into place, unless a child has been quicker.</summary>
public sealed class RecipeProduct : Component
{
    private const string OnCreatedTrigger = "OnProductCreated";
    private const float TimeToStepAside = 0.3f;

    private Base? _base;
    private Animator? animator;
    private Draggable? draggable;
    private Snappable? snappable;
    private bool wasTaken;

    /// <summary>It has been looked at long enough.</summary>
    public event Action? onCombinationAnimationCompleted;

    public bool HasCompletedCombineAnimation { get; private set; }

    /// <summary>It is new, and hasn't fallen into its place yet.</summary>
    internal bool IsShowingItself { get; private set; }

    protected override void OnCreated()
    {
        (_base, animator, draggable, snappable) = (Get<Base>(), Get<Animator>(), Get<Draggable>(), Get<Snappable>());
        if (draggable is null) return;
        draggable.Stabilize(unmute: false);
        draggable.OnPickedUpEvent += MarkAsTaken;
    }

    /// <summary>It was hidden in the middle of its clip, which won't go on.</summary>
    protected override void OnEnabled()
    {
        if (IsShowingItself) CombineAnimationCompleted();
    }

    protected override void OnDestroyed()
    {
        Draggable.OnAnyDraggedStartEvent -= ResetZIndexSortingState;
        draggable?.OnPickedUpEvent -= MarkAsTaken;
    }

    /// <summary>It is there now. Until something is carried about, it stays before what it was made from.</summary>
    /// <param name="shouldTurnOnAutoSort">Its depth will follow its place again after that.</param>
    public void Created(bool shouldTurnOnAutoSort)
    {
        IsShowingItself = true;
        _base?.TurnOffZIndexAutoSort();
        if (shouldTurnOnAutoSort) Draggable.OnAnyDraggedStartEvent += ResetZIndexSortingState;
        if (IsActiveAndEnabled) StartRoutine(ShowItself());
        else CombineAnimationCompleted();
    }

    /// <summary>Glides away from where others were made with it, while it shows itself.</summary>
    public void StepAside(float way)
    {
        if (IsShowingItself) _base?.LerpTo(Object.Position + new Vector3(way, 0, 0), TimeToStepAside);
    }

    /// <summary>The end of the clip in which it shows itself.</summary>
    [Operation]
    public void CombineAnimationCompleted()
    {
        if (HasCompletedCombineAnimation) return;
        (IsShowingItself, HasCompletedCombineAnimation) = (false, true);
        onCombinationAnimationCompleted.Raise();
        foreach (var door in Object.AllBelow<Door>(inactiveToo: true)) door.Initialize();
        if (wasTaken) return;
        _base?.StopLerping();
        var shouldFall = true;
        snappable?.Snap(ref shouldFall);
        if (!shouldFall) return;
        foreach (var thing in Object.AllBelow<Draggable>(inactiveToo: true)) thing.Fall();
    }

    private IEnumerator<Wait> ShowItself()
    {
        yield return animator.Play(OnCreatedTrigger);
        CombineAnimationCompleted();
    }

    private void MarkAsTaken() => wasTaken = true;

    /// <summary>What lies in a basket or hangs on a point has its depth from there.</summary>
    private void ResetZIndexSortingState(Draggable any)
    {
        Draggable.OnAnyDraggedStartEvent -= ResetZIndexSortingState;
        if (snappable is not { IsSnapped: true } && Object.Parent?.FindAbove<Container>() is null) _base?.TurnOnZIndexAutoSort();
    }
}
