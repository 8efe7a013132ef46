using Engine.Animation;
using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Meals;

/// <summary>A drink. Once it is empty, an empty cup replaces it, if it has one.</summary>
public sealed class Liquid : Component
{
    private const string OnDraggedTrigger = "OnDragged";

    [Setup] private SceneObject? emptyObject;

    private Animator? animator;
    private Draggable? draggable;
    private Routine? drinkRoutine;

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        draggable = Get<Draggable>();
    }

    [Operation]
    public void Drink()
    {
        StopRoutine(drinkRoutine);
        drinkRoutine = StartRoutine(PlayDrinkAnimation());
    }

    /// <summary>Replaces the drink by the empty cup. Called at the end of its clip.</summary>
    [Operation]
    public void EatAnimationCompleted()
    {
        StopRoutine(drinkRoutine);
        if (emptyObject is null)
        {
            animator?.SetTrigger(OnDraggedTrigger);
            return;
        }
        if (emptyObject.Copy(Object.Position).Get<Draggable>() is { } empty) PutInPlace(empty);
        Object.Destroy();
    }

    /// <summary>Plays the clip in which it is drunk. Without a clip, the drink is empty at once.</summary>
    private IEnumerator<Wait> PlayDrinkAnimation()
    {
        yield return animator.Play(Edible.OnConsumedTrigger);
        EatAnimationCompleted();
    }

    /// <summary>Lets the player go on dragging the empty cup, or snaps it where the full one was. Otherwise, it falls.</summary>
    private void PutInPlace(Draggable empty)
    {
        empty.Spawned();
        if (draggable is { CanBeDragged: true })
        {
            empty.Stabilize(unmute: false);
            DraggableSwapper.Swap(empty);
            return;
        }
        if (Get<Snappable>() is not { CurrentSnapPoint: { Channel: { } channel } snapPoint } fullSnappable) return;
        if (empty.Get<Snappable>() is not { } emptySnappable || !emptySnappable.Channels.Contains(channel)) return;
        fullSnappable.Unsnap(wasDisplaced: false);
        emptySnappable.SetSnapPoint(snapPoint, reParent: false);
    }
}
