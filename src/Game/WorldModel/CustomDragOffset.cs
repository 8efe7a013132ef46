using Engine.Objects;

namespace Game.WorldModel;

/// <summary>How this one thing is held, in place of the scene's table by height.</summary>
public sealed class CustomDragOffset : Component
{
    [Setup] private float dragOffset;
    [Setup] private bool moveDraggableToTouchPosition;

    public float DragOffset => dragOffset;

    public bool MoveDraggableToTouchPosition => moveDraggableToTouchPosition;
}
