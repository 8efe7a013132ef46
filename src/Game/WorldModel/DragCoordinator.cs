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
    private Vector2 grabPosition;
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
        if (draggedObject.Alive() is not { CanBeDragged: true } item) return;
        if (!item.IsBeingDragged) item.SetPosition(item.PositionBeforePickUp); // an item that was only held stays where it was
        else if (shouldDropInPlace) item.SetPosition(item.GetDragPosition() - touchOffset + pureTouchOffset);
        item.Drop();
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
        if (draggedObject.Alive() is not { CanBePickedUp: true } item) return false;
        var height = item.GetDragHeight();
        grabPosition = position;
        HoldAt(item, position);
        item.PickUp();
        // A sitting or lying character stands up when it is picked up, so the finger is no longer at the spot that it grabbed.
        if (item.GetDragHeight() != height && item.Get<Collider>() is { } body) HoldAt(item, body.Center);
        return true;
    }

    private void HoldAt(Draggable item, Vector2 position)
    {
        var (jumpsToFinger, lift) = GetDragOffset(item);
        pureTouchOffset = jumpsToFinger ? default : item.GetDragPosition() - position;
        touchOffset = pureTouchOffset + new Vector2(0, lift);
    }

    private (bool JumpsToFinger, float Lift) GetDragOffset(Draggable item)
    {
        if (item.Get<CustomDragOffset>() is { } customOffset) return (customOffset.MoveDraggableToTouchPosition, customOffset.DragOffset);
        var height = item.GetDragHeight();
        var row = heightToOffsetData.Find(row => row.height > height) ?? heightToOffsetData.LastOrDefault();
        return row is null ? (false, 0) : (row.moveDraggableToTouchPosition, row.offset);
    }

    private void DragObject(Hit hit)
    {
        if (draggedObject.Alive() is { CanBeDragged: true } item) item.OnDragged(inputHandler.CurrentTouchPosition + touchOffset);
    }

    private void DropObject(Hit hit)
    {
        // A quick finger is far away before the item has begun to follow it.
        var finger = inputHandler.CurrentTouchPosition;
        if (draggedObject.Alive() is { CanBeDragged: true, IsBeingDragged: false } item
            && Vector2.Distance(finger, grabPosition) >= SlipTolerance)
            item.MoveToFingerAtOnce(finger + touchOffset);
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
