using Engine.Objects;
using Game.WorldModel;

namespace Game.Behaviours;

/// <summary>Holds what is put into it.</summary>
public class Container : Component
{
    public void OnDraggablePlacedInsideContainer(Draggable draggable) { }

    public virtual void OnObjectRemoved(Draggable draggable) { }
}
