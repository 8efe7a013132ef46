using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Does something when it is pressed and let go. While it is held its face sinks, and all that lies on it.</summary>
public sealed class Button : Control, IClick
{
    private const float RestingIconAlpha = 0.35f;
    private const string PressedTrigger = "Pressed";
    private const string NormalTrigger = "Normal";

    [Setup] private Picture? pressed;
    [Setup] private Picture? disabled;
    [Setup] private float sink = 12;
    [Setup] private InteractionList onClick = new();

    private bool wasHeld;

    /// <summary>Listeners added by code; those that content wired up come before them.</summary>
    public event Action? OnClick;

    /// <summary>Acts as if it had been pressed, whether it may be used or not.</summary>
    [Operation]
    public void Click()
    {
        onClick.InvokeAll();
        OnClick.Raise();
    }

    /// <summary>Drops all listeners that code added; what content wired up stays.</summary>
    public void RemoveListeners() => OnClick = null;

    void IClick.OnClick(Press press) => Click();

    internal override void ShowState()
    {
        // One that has a picture for it doesn't get pale as a whole.
        var looksDisabled = disabled is not null && IsResting;
        if (disabled is null) base.ShowState();
        else foreach (var child in Object.Children) MakePale(child, looksDisabled ? RestingIconAlpha : 1);
        Get<Image>()?.Instead = looksDisabled ? disabled : IsHeld ? pressed : null;
        // A clip for the press moves the icon by itself.
        var isAnimated = Get<Animator>()?.HasTrigger(PressedTrigger) == true;
        if (isAnimated && IsHeld != wasHeld) Get<Animator>()!.SetTrigger(IsHeld ? PressedTrigger : NormalTrigger);
        wasHeld = IsHeld;
        Frame.Of(Object).ContentShift = looksDisabled || (IsHeld && !isAnimated) ? new Vector2(0, -sink) : default;
    }
}
