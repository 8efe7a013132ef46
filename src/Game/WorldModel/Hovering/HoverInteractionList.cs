/*
 * Finds and runs the active interactions of an item that belong to a given channel. Entries are
 * addressed by their index in the list, which AddHoverInteraction hands out.
 */
using Engine.Objects;

namespace Game.WorldModel.Hovering;

/// <summary>All hover interactions of an item. Several of them may have the same channel.</summary>
public sealed class HoverInteractionList
{
    [Setup] private List<HoverInteraction> interactions = [];

    public bool CanHoverOnChannel(HoverChannel? channel)
    {
        foreach (var interaction in interactions)
            if (interaction.isActive && interaction.Channel == channel) return true;
        return false;
    }

    /// <summary>
    /// Runs every match in list order. An interaction run here must not add or remove entries, or
    /// the enumeration throws.
    /// </summary>
    public void InvokeInteractions(HoverChannel? channel, HoverInteractionType type)
    {
        foreach (var interaction in interactions)
            if (interaction.isActive && interaction.Channel == channel) interaction.InvokeAll(type);
    }

    /// <summary>Adds an interaction and returns its index.</summary>
    public int AddHoverInteraction(HoverInteraction newInteraction)
    {
        interactions.Add(newInteraction);
        return interactions.Count - 1;
    }

    /// <summary>
    /// Later entries move down: after removing index 0 of three, the former index 2 is 1.
    /// SetInteractionIsActive switches an entry off without shifting the others.
    /// </summary>
    public void RemoveHoverInteraction(int interactionIndex)
    {
        if (HasIndex(interactionIndex)) interactions.RemoveAt(interactionIndex);
    }

    public void SetInteractionIsActive(int interactionIndex, bool value)
    {
        if (HasIndex(interactionIndex)) interactions[interactionIndex].isActive = value;
    }

    private bool HasIndex(int index) => index >= 0 && index < interactions.Count;
}
