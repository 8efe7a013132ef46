namespace Engine.Interface;

/// <summary>Hears when the finger that pressed it slides off it.</summary>
public interface IPointerExit
{
    void OnPointerExit(Press press);
}
