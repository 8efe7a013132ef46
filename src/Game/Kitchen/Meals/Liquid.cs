using Engine.Animation;
using Engine.Objects;
using Game.WorldModel;

namespace Game.Kitchen.Meals;

/// <summary>Something to drink. When it is empty, an empty cup takes its place, if it has one.</summary>
public sealed class Liquid : Component
{
    private const string OnDraggedTrigger = "OnDragged";

    [Setup] private SceneObject? emptyObject;

    private Animator? animator;
    private Draggable? draggable;
    private Routine? drinking;
    private bool dropEmptyObjectOnSwap;

    protected override void OnCreated() => (animator, draggable) = (Get<Animator>(), Get<Draggable>());

    protected override void OnDestroyed()
    {
        draggable?.OnDroppedEvent -= OnLiquidDroppedWhileDrinking;
    }

    [Operation]
    public void Drink()
    {
        StopRoutine(drinking);
        drinking = StartRoutine(BeDrunk());
        if (draggable is null) return;
        draggable.OnDroppedEvent -= OnLiquidDroppedWhileDrinking;
        draggable.OnDroppedEvent += OnLiquidDroppedWhileDrinking;
    }

    /// <summary>The end of the clip in which it is drunk.</summary>
    [Operation]
    public void EatAnimationCompleted()
    {
        StopRoutine(drinking);
        if (emptyObject is null)
        {
            animator?.SetTrigger(OnDraggedTrigger);
            return;
        }
        if (emptyObject.Copy(Object.Position).Get<Draggable>() is { } empty)
        {
            empty.Spawned();
            if (!dropEmptyObjectOnSwap)
            {
                empty.Stabilize(unmute: false);
                DraggableSwapper.Swap(empty);
            }
        }
        Object.Destroy();
    }

    /// <summary>A drink without a clip is empty at once.</summary>
    private IEnumerator<Wait> BeDrunk()
    {
        yield return animator.Play(Edible.OnConsumedTrigger);
        EatAnimationCompleted();
    }

    private void OnLiquidDroppedWhileDrinking()
    {
        draggable!.OnDroppedEvent -= OnLiquidDroppedWhileDrinking;
        dropEmptyObjectOnSwap = true;
    }
}
