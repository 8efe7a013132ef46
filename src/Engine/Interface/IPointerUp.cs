namespace Engine.Interface;

/// <summary>Hears when a press that began on it ends, wherever that is.</summary>
public interface IPointerUp
{
    void OnPointerUp(Press press);
}
