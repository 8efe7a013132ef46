namespace Engine.Interface;

/// <summary>Handles clicks: presses that end on the same object without having dragged another one, such as a list.</summary>
public interface IClick
{
    void OnClick(Press press);
}
