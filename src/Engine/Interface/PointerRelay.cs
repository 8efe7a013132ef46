using Engine.Objects;

namespace Engine.Interface;

/// <summary>Passes presses on its object on to content and to other components. While it is disabled, it passes nothing on.</summary>
public sealed class PointerRelay : Component, IPointerDown, IPointerUp, IPointerExit
{
    [Setup] private InteractionList onDown = new();
    [Setup] private InteractionList onUp = new();
    [Setup] private InteractionList onExit = new();

    public event Action<Press>? Down;

    public event Action<Press>? Up;

    void IPointerDown.OnPointerDown(Press press)
    {
        onDown.InvokeAll();
        Down.Raise(press);
    }

    void IPointerUp.OnPointerUp(Press press)
    {
        onUp.InvokeAll();
        Up.Raise(press);
    }

    void IPointerExit.OnPointerExit(Press press) => onExit.InvokeAll();
}
