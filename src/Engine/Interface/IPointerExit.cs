namespace Engine.Interface;

/// <summary>Handles a finger that pressed the object and then slides off it.</summary>
public interface IPointerExit
{
    void OnPointerExit(Press press);
}
