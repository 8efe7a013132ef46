using Engine.Objects;

namespace Engine.Interface;

/// <summary>Lets content, and other components, hear how an object is touched. Disabled, it passes nothing on.</summary>
public sealed class PointerRelay : Component, IPointerDown, IPointerUp, IPointerExit
{
    [Setup] private CallList onDown = [];
    [Setup] private CallList onUp = [];
    [Setup] private CallList onExit = [];

    public event Action<Press>? Down;

    public event Action<Press>? Up;

    public event Action<Press>? Exit;

    void IPointerDown.OnPointerDown(Press press)
    {
        onDown.Invoke();
        Down.Raise(press);
    }

    void IPointerUp.OnPointerUp(Press press)
    {
        onUp.Invoke();
        Up.Raise(press);
    }

    void IPointerExit.OnPointerExit(Press press)
    {
        onExit.Invoke();
        Exit.Raise(press);
    }
}
