using Engine.Objects;

namespace Game.App.Screens;

/// <summary>A page that is told when it comes to the front and when it leaves.</summary>
public sealed class Slide : Component
{
    [Setup] private CallList OnShowEvent { get; set; } = [];
    [Setup] private CallList OnDismissEvent { get; set; } = [];

    [Operation]
    public void ShowSlide()
    {
        Object.Active = true;
        OnShowEvent.Invoke();
    }

    [Operation]
    public void DismissSlide() => OnDismissEvent.Invoke();
}
