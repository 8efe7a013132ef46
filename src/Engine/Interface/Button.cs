using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A control that acts when it is pressed and released. While it is held, its content moves down.</summary>
public sealed class Button : Control, IClick
{
    private const float BlockedIconAlpha = 0.35f;
    private const string PressedTrigger = "Pressed";
    private const string NormalTrigger = "Normal";

    [Setup] private Picture? pressed;
    [Setup] private Picture? disabled;
    [Setup] private float pressDepth = 12;
    [Setup] private InteractionList onClick = new();

    private bool wasHeld;

    /// <summary>Raised when the button is clicked, after the interactions set up in content.</summary>
    public event Action? OnClick;

    /// <summary>Acts as if the button had been clicked, even if it isn't usable.</summary>
    [Operation]
    public void Click()
    {
        onClick.InvokeAll();
        OnClick.Raise();
    }

    /// <summary>Removes all listeners added by code. The interactions set up in content stay.</summary>
    public void RemoveListeners() => OnClick = null;

    void IClick.OnClick(Press press) => Click();

    internal override void UpdateAppearance()
    {
        // Where there is a picture for the disabled state, only the content on the button is faded.
        var looksDisabled = disabled is not null && IsBlocked;
        if (disabled is null) base.UpdateAppearance();
        else foreach (var child in Object.Children) SetFade(child, looksDisabled ? BlockedIconAlpha : 1);
        Get<Image>()?.Replacement = looksDisabled ? disabled : IsHeld ? pressed : null;
        // A clip for the press already moves the icon.
        var isAnimated = Get<Animator>()?.HasTrigger(PressedTrigger) == true;
        if (isAnimated && IsHeld != wasHeld) Get<Animator>()!.SetTrigger(IsHeld ? PressedTrigger : NormalTrigger);
        wasHeld = IsHeld;
        Frame.Of(Object).ContentShift = looksDisabled || (IsHeld && !isAnimated) ? new Vector2(0, -pressDepth) : default;
    }
}
