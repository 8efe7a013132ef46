using Engine.Animation;
using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Meals;

/// <summary>Something to drink. When it is empty, an empty cup takes its place, if it has one.</summary>
public sealed class Liquid : Component
{
    private const string OnDraggedTrigger = "OnDragged";

    [Setup] private SceneObject? emptyObject;

    private Animator? animator;
    private Draggable? draggable;
    private Routine? drinking;

    protected override void OnCreated() => (animator, draggable) = (Get<Animator>(), Get<Draggable>());

    [Operation]
    public void Drink()
    {
        StopRoutine(drinking);
        drinking = StartRoutine(BeDrunk());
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
        if (emptyObject.Copy(Object.Position).Get<Draggable>() is { } empty) PutInPlace(empty);
        Object.Destroy();
    }

    /// <summary>A drink without a clip is empty at once.</summary>
    private IEnumerator<Wait> BeDrunk()
    {
        yield return animator.Play(Edible.OnConsumedTrigger);
        EatAnimationCompleted();
    }

    /// <summary>The empty one stays where the full one was: under the finger, or in the hand of a friend who took it meanwhile. Elsewhere it falls.</summary>
    private void PutInPlace(Draggable empty)
    {
        empty.Spawned();
        if (draggable is { CanBeDragged: true })
        {
            empty.Stabilize(unmute: false);
            DraggableSwapper.Swap(empty);
            return;
        }
        if (Get<Snappable>() is not { CurrentSnapPoint: { Channel: { } channel } place } full) return;
        if (empty.Get<Snappable>() is not { } glass || !glass.Channels.Contains(channel)) return;
        full.Unsnap(wasDisplaced: false);
        glass.SetSnapPoint(place, reParent: false);
    }
}
