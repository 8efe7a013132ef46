namespace Engine.Interface;

/// <summary>
/// Handles drags. Called once a frame until the release, as soon as a finger that pressed the object has moved by
/// <see cref="PointerEvents.DragThreshold"/>. A finger that pressed a button on the object has to move further.
/// </summary>
public interface IDrag
{
    void OnDrag(Press press);
}
