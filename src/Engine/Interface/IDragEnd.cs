namespace Engine.Interface;

/// <summary>Hears when a drag over it ends.</summary>
public interface IDragEnd
{
    void OnDragEnd(Press press);
}
