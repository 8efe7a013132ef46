namespace Engine.Interface;

/// <summary>
/// Handles drags. Called once a frame until the release, as soon as a finger that pressed the object has moved further than
/// <see cref="PointerEvents.DragThreshold"/>.
/// </summary>
public interface IDrag
{
    void OnDrag(Press press);
}
