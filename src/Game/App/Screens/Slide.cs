using Engine.Objects;

namespace Game.App.Screens;

/// <summary>A page that runs interactions when it is shown and dismissed.</summary>
public sealed class Slide : Component
{
    [Setup] private InteractionList OnShowEvent { get; set; } = new();
    [Setup] private InteractionList OnDismissEvent { get; set; } = new();

    [Operation]
    public void ShowSlide()
    {
        Object.Active = true;
        OnShowEvent.InvokeAll();
    }

    [Operation]
    public void DismissSlide() => OnDismissEvent.InvokeAll();
}
