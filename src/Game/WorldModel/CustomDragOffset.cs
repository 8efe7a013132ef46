using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Replaces, for one item, the drag offset that <see cref="DragCoordinator"/> chooses by the item's height.</summary>
public sealed class CustomDragOffset : Component
{
    [Setup] private float dragOffset;
    [Setup] private bool moveDraggableToTouchPosition;

    public float DragOffset => dragOffset;

    public bool MoveDraggableToTouchPosition => moveDraggableToTouchPosition;
}
