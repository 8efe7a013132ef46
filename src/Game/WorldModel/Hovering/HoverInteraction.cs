/*
 * Ties a hover channel to three lists of interactions, one for each moment of hovering. The public
 * Hover methods and AddHoverInteraction go through GetInteractions, which picks the list for a
 * type. The isActive switch is merely stored here: HoverInteractionList and HoverPoint test it
 * before they start anything.
 */
using Engine.Objects;

namespace Game.WorldModel.Hovering;

/// <summary>The interactions of one channel for the three moments of hovering: enter, complete and exit.</summary>
public sealed class HoverInteraction
{
    [Setup] private HoverChannel? channel;
    [Setup] private InteractionList hoverEnterInteractions = new();
    [Setup] private InteractionList hoverCompleteInteractions = new();
    [Setup] private InteractionList hoverExitInteractions = new();

    public HoverInteraction() { }

    public HoverInteraction(HoverChannel channel) => this.channel = channel;

    /// <summary>Whether anything can hover on the channel and trigger the interactions.</summary>
    [Setup] public bool isActive { get; set; } = true;

    public HoverChannel? Channel => channel;

    /// <summary>
    /// These three look at the number of interactions and not at isActive, so a switched-off
    /// interaction can still report true.
    /// </summary>
    public bool reactsToHoverEnter => hoverEnterInteractions.Count > 0;
    public bool reactsToHoverComplete => hoverCompleteInteractions.Count > 0;
    public bool reactsToHoverExit => hoverExitInteractions.Count > 0;

    public void HoverEnter() => InvokeAll(HoverInteractionType.OnHoverEnter);

    public void HoverComplete() => InvokeAll(HoverInteractionType.OnHoverComplete);

    public void HoverExit() => InvokeAll(HoverInteractionType.OnHoverExit);

    public void AddHoverInteraction(HoverInteractionType type, Interaction interactionToAdd) =>
        GetInteractions(type)?.AddInteraction(interactionToAdd);

    /// <summary>
    /// Runs the list even if isActive is false; callers that care must test it first.
    /// </summary>
    internal void InvokeAll(HoverInteractionType type) => GetInteractions(type)?.InvokeAll();

    /// <summary>
    /// Returns the list itself, so additions take effect on it. None gives null, which makes adding
    /// and invoking do nothing.
    /// </summary>
    private InteractionList? GetInteractions(HoverInteractionType type) => type switch
    {
        HoverInteractionType.OnHoverEnter => hoverEnterInteractions,
        HoverInteractionType.OnHoverComplete => hoverCompleteInteractions,
        HoverInteractionType.OnHoverExit => hoverExitInteractions,
        _ => null,
    };
}
