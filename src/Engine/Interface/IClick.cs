namespace Engine.Interface;

/// <summary>Hears when it is pressed and let go again without being dragged.</summary>
public interface IClick
{
    void OnClick(Press press);
}
