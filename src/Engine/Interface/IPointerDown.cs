namespace Engine.Interface;

/// <summary>Hears when it, or something below it that doesn't listen itself, is pressed. Works on the interface and on things with a collider.</summary>
public interface IPointerDown
{
    void OnPointerDown(Press press);
}
