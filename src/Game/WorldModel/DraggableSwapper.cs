using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Puts another thing under the finger in the middle of a drag.</summary>
public sealed class DraggableSwapper : Component
{
    public static event Action<Draggable>? OnSwapTriggeredEvent;

    public static void Swap(Draggable draggableToSwap) => OnSwapTriggeredEvent.Raise(draggableToSwap);
}
