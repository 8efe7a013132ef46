namespace Engine.Interface;

/// <summary>Handles the end of a drag.</summary>
public interface IDragEnd
{
    void OnDragEnd(Press press);
}
