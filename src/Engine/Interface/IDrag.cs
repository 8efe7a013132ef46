namespace Engine.Interface;

/// <summary>Hears, once a frame, how a finger moves on that has pressed it and gone further than <see cref="PointerEvents.DragThreshold"/>.</summary>
public interface IDrag
{
    void OnDrag(Press press);
}
