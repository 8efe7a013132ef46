using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Does something when it is pressed and let go. While it is held its face sinks, and all that lies on it.</summary>
public sealed class Button : Control, IClick
{
    private const string PressedTrigger = "Pressed";
    private const string NormalTrigger = "Normal";

    [Setup] private Picture? pressed;
    [Setup] private Picture? disabled;
    [Setup] private float sink = 12;
    [Setup] private CallList onClick = [];

    /// <summary>Listeners added by code; those that content wired up come before them.</summary>
    public event Action? OnClick;

    /// <summary>Acts as if it had been pressed, whether it may be used or not.</summary>
    [Operation]
    public void Click()
    {
        onClick.Invoke();
        OnClick.Raise();
    }

    /// <summary>Drops all listeners that code added; what content wired up stays.</summary>
    public void RemoveListeners() => OnClick = null;

    void IClick.OnClick(Press press) => Click();

    internal override void ShowState()
    {
        var isDown = IsHeld && IsUsable;
        if (Get<Image>() is { } face) face.Instead = isDown ? pressed : IsUsable ? null : disabled;
        if (Get<Animator>() is { } animator && animator.HasTrigger(PressedTrigger)) animator.SetTrigger(isDown ? PressedTrigger : NormalTrigger);
        else Frame.Of(Object).ContentShift = isDown || (disabled is not null && !IsUsable) ? new Vector2(0, -sink) : default;
    }
}
