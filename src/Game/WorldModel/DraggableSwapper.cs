using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Replaces the held item by another one during a drag.</summary>
public sealed class DraggableSwapper : Component
{
    public static event Action<Draggable>? OnSwapTriggeredEvent;

    public static void Swap(Draggable draggableToSwap) => OnSwapTriggeredEvent.Raise(draggableToSwap);
}
