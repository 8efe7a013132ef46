using System.Numerics;
using Engine.Input;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;

namespace Game.WorldModel;

/// <summary>Picks up the item on which a drag starts, moves it with the finger, and drops it.</summary>
[FrameOrder(FrameOrderAttribute.Drag)]
public sealed class DragCoordinator : Component
{
    private const float SlipTolerance = 0.5f; // distance that a finger may slip while it only holds an item

    [Setup] private InputHandler inputHandler = null!;
    [Setup] private bool shouldDropInPlace = true;
    [Setup] private List<HeightToOffset> heightToOffsetData = [];

    private Draggable? draggedObject;
    private Vector2 grabbedAt;
    private Vector2 touchOffset;
    private Vector2 pureTouchOffset; // the part of touchOffset that depends on where the item was grabbed

    public bool IsDraggingSomething => draggedObject.Alive() is not null;

    /// <summary>The held item, or one that was touched but couldn't be picked up; null if there is none.</summary>
    public Draggable? Held => draggedObject.Alive();

    protected override void OnCreated() => RegisterEventHandlers();

    protected override void OnDestroyed() => DeregisterEventHandlers();

    protected override void OnFrame()
    {
        // No event ends a drag if the finger is lifted while input is disabled,
        // so the item is dropped here, even if the next press follows at once.
        if (InputHandler.Instance is { State: InputState.Idle or InputState.InputBegan }) DropObject();
    }

    public void RegisterEventHandlers()
    {
        InputHandler.OnDragStartEvent += PickUpObject;
        InputHandler.OnDraggedEvent += DragObject;
        InputHandler.OnDragEndEvent += DropObject;
        DraggableSwapper.OnSwapTriggeredEvent += SwapCurrentDraggedObject;
    }

    public void DeregisterEventHandlers()
    {
        InputHandler.OnDragStartEvent -= PickUpObject;
        InputHandler.OnDraggedEvent -= DragObject;
        InputHandler.OnDragEndEvent -= DropObject;
        DraggableSwapper.OnSwapTriggeredEvent -= SwapCurrentDraggedObject;
    }

    /// <summary>Drops the held item, even if the finger is still down.</summary>
    public void DropObject()
    {
        if (draggedObject.Alive() is not { CanBeDragged: true } thing) return;
        if (!thing.IsBeingDragged) thing.SetPosition(thing.PositionBeforePickUp); // an item that was only held stays where it was
        else if (shouldDropInPlace) thing.SetPosition(thing.GetDragPosition() - touchOffset + pureTouchOffset);
        thing.Drop();
        draggedObject = null;
        touchOffset = pureTouchOffset = default;
    }

    private void PickUpObject(Hit hit, ref bool hasPickedUpObject)
    {
        if (hit.Object is not { } touched) return;
        draggedObject = touched.Get<Draggable>();
        if (ActuallyPickupObject(hit.Point)) hasPickedUpObject = true;
    }

    private bool ActuallyPickupObject(Vector2 position)
    {
        if (draggedObject.Alive() is not { CanBePickedUp: true } thing) return false;
        var height = thing.GetDragHeight();
        grabbedAt = position;
        HoldAt(thing, position);
        thing.PickUp();
        // A sitting or lying character stands up when it is picked up, so the finger is no longer at the spot that it grabbed.
        if (thing.GetDragHeight() != height && thing.Get<Collider>() is { } body) HoldAt(thing, body.Center);
        return true;
    }

    private void HoldAt(Draggable thing, Vector2 position)
    {
        var (jumpsToFinger, lift) = GetDragOffset(thing);
        pureTouchOffset = jumpsToFinger ? default : thing.GetDragPosition() - position;
        touchOffset = pureTouchOffset + new Vector2(0, lift);
    }

    private (bool JumpsToFinger, float Lift) GetDragOffset(Draggable thing)
    {
        if (thing.Get<CustomDragOffset>() is { } customOffset) return (customOffset.MoveDraggableToTouchPosition, customOffset.DragOffset);
        var height = thing.GetDragHeight();
        var row = heightToOffsetData.Find(row => row.height > height) ?? heightToOffsetData.LastOrDefault();
        return row is null ? (false, 0) : (row.moveDraggableToTouchPosition, row.offset);
    }

    private void DragObject(Hit hit)
    {
        if (draggedObject.Alive() is { CanBeDragged: true } thing) thing.OnDragged(inputHandler.CurrentTouchPosition + touchOffset);
    }

    private void DropObject(Hit hit)
    {
        // A quick finger is far away before the item has begun to follow it.
        var finger = inputHandler.CurrentTouchPosition;
        if (draggedObject.Alive() is { CanBeDragged: true, IsBeingDragged: false } thing
            && Vector2.Distance(finger, grabbedAt) >= SlipTolerance)
            thing.MoveToFingerAtOnce(finger + touchOffset);
        DropObject();
    }

    private void SwapCurrentDraggedObject(Draggable draggableToSwap)
    {
        DropObject();
        if (!Pointer.IsDown)
        {
            draggableToSwap.Fall(); // the finger was lifted meanwhile, so no event would ever end the drag
            return;
        }
        draggedObject = draggableToSwap;
        ActuallyPickupObject(inputHandler.CurrentTouchPosition);
        inputHandler.OnDraggedObjectSpawpped();
    }

    /// <summary>The drag offset of items up to a certain height.</summary>
    public sealed class HeightToOffset
    {
        [Setup] public float height { get; set; }
        [Setup] public bool moveDraggableToTouchPosition { get; set; } = true;
        [Setup] public float offset { get; set; }
    }
}
