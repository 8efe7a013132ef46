using Engine.Objects;
using Engine.Physics;
using Game.Behaviours.Reactions;
using Game.WorldModel;

namespace Game.Behaviours.Furniture;

/// <summary>A cupboard with doors that are pictures. Its contents are drawn in front of open doors, and behind closed ones.</summary>
public sealed class Cupboard : Component, ICover
{
    private const string FOREGROUND_LAYER = World.FOREGROUND_SORTING_LAYER;
    private const string BACKGROUND_LAYER = World.STATIC_BG_SORTING_LAYER;
    private const float DELAY_TIME = 0.5f;

    [Setup] private State cupboardState = State.Open;
    [Setup] private SceneObject? openDoor;
    [Setup] private SceneObject? closeDoor;

    private readonly HashSet<Draggable> allObjectsWithinBounds = [];

    public enum State { Open, Close }

    bool ICover.IsClosed => cupboardState == State.Close;

    bool ICover.AllowsRecipes => true;

    protected override void OnCreated() => StartRoutine(ShowState());

    protected override void OnContactEnter(Collider other)
    {
        if (other.Get<Draggable>() is { } draggable && allObjectsWithinBounds.Add(draggable)) StartRoutine(PutBehindDoors(draggable));
    }

    protected override void OnContactExit(Collider other)
    {
        if (other.Get<Draggable>() is { } draggable) allObjectsWithinBounds.Remove(draggable);
    }

    [Operation]
    public void Open() => Show(State.Open, FOREGROUND_LAYER, closeDoor, openDoor);

    [Operation]
    public void Close() => Show(State.Close, BACKGROUND_LAYER, openDoor, closeDoor);

    private IEnumerator<Wait> ShowState()
    {
        yield return Wait.Seconds(DELAY_TIME);
        if (cupboardState == State.Close) Close();
        else Open();
    }

    /// <summary>
    /// Draws an item behind the closed doors when it has come to rest in the cupboard.
    /// Restored items are put there after the doors were closed.
    /// </summary>
    private IEnumerator<Wait> PutBehindDoors(Draggable item)
    {
        while (!item.IsDestroyed && !IsAtRest(item)) yield return Wait.Step;
        if (cupboardState == State.Close && allObjectsWithinBounds.Contains(item)
            && item is { IsDestroyed: false, CanBeDragged: false } && IsInside(item))
            item.SetSortingLayerAndOrder(BACKGROUND_LAYER, 0);
    }

    /// <summary>Whether an item has landed. Until then, it may still fall past the cupboard, also if it was saved in the air.</summary>
    private static bool IsAtRest(Draggable item) =>
        !World.IsBeingBuilt && !item.IsFalling && item.CurrentState != Draggable.State.Dropped;

    /// <summary>Whether an item is in the cupboard. Others may touch it, such as characters in front of it or on a shelf.</summary>
    private bool IsInside(Draggable item) => item.Object.IsBelow(Object);

    private void Show(State state, string layer, SceneObject? oldDoor, SceneObject? newDoor)
    {
        cupboardState = state;
        foreach (var draggable in allObjectsWithinBounds)
        {
            if (draggable.Alive() is not { } item) continue;
            if (!IsAtRest(item)) StartRoutine(PutBehindDoors(item));
            else if (IsInside(item)) item.SetSortingLayerAndOrder(layer, 0);
        }
        Covers.Update(Object, except: Object);
        if (oldDoor is null || newDoor is null) return;
        oldDoor.Get<EnableDisable>()?.Disable();
        newDoor.Get<EnableDisable>()?.Enable();
    }
}
