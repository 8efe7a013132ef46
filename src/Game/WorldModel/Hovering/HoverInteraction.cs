using Engine.Objects;

namespace Game.WorldModel.Hovering;

/// <summary>What happens, on one channel, when a thing is held over a place, has been there long enough, and leaves.</summary>
public sealed class HoverInteraction
{
    [Setup] private HoverChannel? channel;
    [Setup] private InteractionList hoverEnterInteractions = new();
    [Setup] private InteractionList hoverCompleteInteractions = new();
    [Setup] private InteractionList hoverExitInteractions = new();

    public HoverInteraction() { }

    public HoverInteraction(HoverChannel channel) => this.channel = channel;

    /// <summary>Inactive, it reacts to nothing and lets nobody hover.</summary>
    [Setup] public bool isActive { get; set; } = true;

    public HoverChannel? Channel => channel;

    public bool reactsToHoverEnter => hoverEnterInteractions.Count > 0;
    public bool reactsToHoverComplete => hoverCompleteInteractions.Count > 0;
    public bool reactsToHoverExit => hoverExitInteractions.Count > 0;

    public void HoverEnter() => InvokeAll(HoverInteractionType.OnHoverEnter);

    public void HoverComplete() => InvokeAll(HoverInteractionType.OnHoverComplete);

    public void HoverExit() => InvokeAll(HoverInteractionType.OnHoverExit);

    public void AddHoverInteraction(HoverInteractionType type, Interaction interactionToAdd) => ListOf(type)?.AddInteraction(interactionToAdd);

    internal void InvokeAll(HoverInteractionType type) => ListOf(type)?.InvokeAll();

    private InteractionList? ListOf(HoverInteractionType type) => type switch
    {
        HoverInteractionType.OnHoverEnter => hoverEnterInteractions,
        HoverInteractionType.OnHoverComplete => hoverCompleteInteractions,
        HoverInteractionType.OnHoverExit => hoverExitInteractions,
        _ => null,
    };
}
