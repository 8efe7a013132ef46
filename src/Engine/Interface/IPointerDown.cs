namespace Engine.Interface;

/// <summary>
/// Handles presses on its object, or on an object below it that doesn't handle them itself.
/// Works for interface nodes and for objects with a collider.
/// </summary>
public interface IPointerDown
{
    void OnPointerDown(Press press);
}
