namespace Engine.Interface;

/// <summary>Handles the end of a press that began on the object, wherever the finger is by then.</summary>
public interface IPointerUp
{
    void OnPointerUp(Press press);
}
