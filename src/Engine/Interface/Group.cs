using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Holds nodes that fade, rest and let the pointer through together.</summary>
public sealed class Group : Fade
{
    [Setup] private bool interactable = true;
    [Setup] private bool catchesPointer = true;

    /// <summary>Whether the controls below can be used.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value) return;
            interactable = value;
            foreach (var control in Object.AllBelow<Control>()) control.ShowState();
        }
    }

    /// <summary>Whether anything below can be pressed; if not, what lies behind is.</summary>
    public bool CatchesPointer { get => catchesPointer; set => catchesPointer = value; }
}
