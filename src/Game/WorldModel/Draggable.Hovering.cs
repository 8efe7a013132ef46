/*
 * Lets a held item trigger reactions at hover points, with at most one point active at a time.
 * Contact events, or a search after pick-up and after each completion, lead to TryHovering, which
 * claims the point and subscribes to its completion. The hover ends by completion, by losing
 * contact, or when the item is dropped or detached, and ClearHoverPoint then releases the point.
 */
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel.Hovering;

namespace Game.WorldModel;

// Reactions to being held over a hover point.
public sealed partial class Draggable
{
    private const float HoverSearchRadius = 0.1f;

    /// <summary>
    /// Shared by all items and overwritten by each search, so results must be used at once. A
    /// search looks at no more than 16 colliders.
    /// </summary>
    private static readonly Collider[] nearby = new Collider[16];

    private HoverPoint? currentlyActiveHoverPoint;

    /// <summary>Adds a reaction on a channel and returns its index.</summary>
    public int AddHoverInteraction(HoverChannel channel, HoverInteractionType type, Interaction interactionToAdd)
    {
        var added = new HoverInteraction(channel);
        added.AddHoverInteraction(type, interactionToAdd);
        // The list is created on first use, so it can be null for items without reactions.
        return (hoverInteractionList ??= new HoverInteractionList()).AddHoverInteraction(added);
    }

    public void SetHoverInteractionActive(int interactionIndex) => hoverInteractionList?.SetInteractionIsActive(interactionIndex, true);

    public void SetHoverInteractionInactive(int interactionIndex) => hoverInteractionList?.SetInteractionIsActive(interactionIndex, false);

    /// <summary>Whether something happens when the item is held over this point.</summary>
    public bool ReactsTo(HoverPoint? point) => point is not null && hoverInteractionList?.CanHoverOnChannel(point.hoverChannel) == true;

    public void OnHoverComplete()
    {
        if (currentlyActiveHoverPoint is not { } point) return;
        hoverInteractionList?.InvokeInteractions(point.hoverChannel, HoverInteractionType.OnHoverComplete);
        ClearHoverPoint();
        // A point that the item already touches raises no new contact event, so it has to be
        // searched for.
        LookForHoverPoint();
    }

    protected override void OnContactEnter(Collider other)
    {
        if (currentlyActiveHoverPoint is null && CanBeDragged && other.Get<HoverPoint>() is { } point) TryHovering(point);
    }

    protected override void OnContactExit(Collider other)
    {
        if (currentlyActiveHoverPoint is { } point && other.Get<HoverPoint>() == point) LeaveHoverPoint();
    }

    private void LookForHoverPoint()
    {
        if (hoverInteractionList is null) return;
        var count = Space.TouchingCircle(Object.Position.Flat(), HoverSearchRadius, nearby);
        for (var i = 0; i < count; i++)
        {
            if (nearby[i].Get<HoverPoint>() is not { } point) continue;
            TryHovering(point);
            return;
        }
    }

    private void TryHovering(HoverPoint point)
    {
        // StartHovering comes last, so a point for which the item has no reaction is never
        // started.
        if (hoverInteractionList?.CanHoverOnChannel(point.hoverChannel) != true || !point.StartHovering()) return;
        hoverInteractionList.InvokeInteractions(point.hoverChannel, HoverInteractionType.OnHoverEnter);
        point.OnHoverComplete += OnHoverComplete;
        currentlyActiveHoverPoint = point;
    }

    private void LeaveHoverPoint()
    {
        if (currentlyActiveHoverPoint is not { } point) return;
        hoverInteractionList?.InvokeInteractions(point.hoverChannel, HoverInteractionType.OnHoverExit);
        ClearHoverPoint();
    }

    /// <summary>Takes the item off its hover point, whose countdown would go on otherwise.</summary>
    private void ClearHoverPoint()
    {
        if (currentlyActiveHoverPoint is not { } point) return;
        // Cleared before StopHovering, so that a nested call finds nothing left to release.
        currentlyActiveHoverPoint = null;
        point.OnHoverComplete -= OnHoverComplete;
        point.StopHovering();
    }
}
