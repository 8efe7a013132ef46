using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Fades all nodes below it as one. It can also make them unusable, or let the pointer through them.</summary>
public sealed class Group : Fade
{
    [Setup] private bool interactable = true;
    [Setup] private bool catchesPointer = true;

    /// <summary>Whether the controls below may be used.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value) return;
            interactable = value;
            foreach (var control in Object.AllBelow<Control>()) control.UpdateAppearance();
        }
    }

    /// <summary>Whether the nodes below catch the pointer. If not, it reaches what lies behind them.</summary>
    public bool CatchesPointer { get => catchesPointer; set => catchesPointer = value; }
}
