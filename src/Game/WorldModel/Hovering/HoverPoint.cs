/*
 * Counts down while items are held over a point and runs interactions when hovering starts,
 * completes and ends. StartHovering and StopHovering keep the number of items, and OnFrame runs
 * the timer and calls Complete. If the point is itself draggable, it stops reacting while it is
 * carried.
 */
using Engine.Objects;

namespace Game.WorldModel.Hovering;

/// <summary>A place that reacts when a suitable item is held over it for a while.</summary>
public sealed class HoverPoint : Component
{
    /// <summary>
    /// StartHovering refuses when the timer is at 0, so a duration of 0 would make the point
    /// unusable.
    /// </summary>
    private const float MinHoverTime = 0.01f;

    [Setup] private HoverInteraction hoverInteractions = new();
    [Setup] private float hoverDuration = 1;
    [Setup] private bool resetOnHoverComplete;
    [Setup] private bool alwaysTriggerHoverExit;

    private Draggable? draggable;
    /// <summary>
    /// Time left. It stays at 0 or below after completion, which blocks new items until ResetTimer.
    /// </summary>
    private float hoverTimer;
    private int hoverTimerDeltaMultiplier; // number of items that hover here; each makes the countdown faster
    private bool isDue; // the countdown is over, and the interactions follow in the next frame
    private bool canInteract = true;

    public event Action? OnHoverComplete;

    public HoverChannel? hoverChannel => hoverInteractions.Channel;

    protected override void OnCreated()
    {
        hoverDuration = MathF.Max(hoverDuration, MinHoverTime);
        hoverTimer = hoverDuration;
        draggable = Get<Draggable>();
        if (draggable is null) return;
        draggable.OnDroppedEvent += MarkAsCanInteract;
        draggable.OnPickedUpEvent += MarkAsCannotInteract;
    }

    protected override void OnDestroyed()
    {
        if (draggable is null) return;
        draggable.OnDroppedEvent -= MarkAsCanInteract;
        draggable.OnPickedUpEvent -= MarkAsCannotInteract;
    }

    protected override void OnFrame()
    {
        if (hoverTimerDeltaMultiplier <= 0) return;
        // Drops all hovering items without HoverExit; a later StopHovering for them returns false.
        if (!canInteract)
        {
            ResetTimer();
            hoverTimerDeltaMultiplier = 0;
        }
        else if (isDue) Complete();
        else if (hoverTimer > 0)
        {
            // With a duration of 1, two items and frames of 0.25, each frame takes off 0.5: the
            // timer is due after two frames and Complete runs in the third. If the last item
            // leaves in between, nothing completes.
            hoverTimer -= Time.Delta * hoverTimerDeltaMultiplier;
            isDue = hoverTimer <= 0;
        }
    }

    /// <summary>Adds an item that is held over the point. Returns false if the point doesn't react at the moment.</summary>
    public bool StartHovering()
    {
        if (hoverTimer <= 0 || !canInteract || !hoverInteractions.isActive) return false;
        // Runs for the first item only, so it must come before the count goes up.
        if (hoverTimerDeltaMultiplier <= 0) hoverInteractions.HoverEnter();
        hoverTimerDeltaMultiplier++;
        return true;
    }

    /// <summary>
    /// Call it just for items that StartHovering accepted, since the count doesn't know which item
    /// leaves.
    /// </summary>
    public bool StopHovering()
    {
        if (hoverTimerDeltaMultiplier <= 0) return false;
        hoverTimerDeltaMultiplier--;
        var isLast = hoverTimerDeltaMultiplier <= 0;
        if (isLast || alwaysTriggerHoverExit) hoverInteractions.HoverExit();
        if (isLast) ResetTimer();
        return true;
    }

    /// <summary>
    /// Switching off keeps new items out, but a countdown that is already running goes on.
    /// </summary>
    [Operation]
    public void SetHoverInteractionIsActive(bool value) => hoverInteractions.isActive = value;

    [Operation]
    public void MarkAsCanInteract() => canInteract = true;

    [Operation]
    public void MarkAsCannotInteract() => canInteract = false;

    /// <summary>
    /// Removes all subscribers of the event; the timer is untouched.
    /// </summary>
    public void ResetHoverComplete() => OnHoverComplete = null;

    private void Complete()
    {
        isDue = false;
        hoverTimer = 0;
        OnHoverComplete.Raise();
        hoverInteractions.HoverComplete();
        // Starts the next countdown at once for items that are still here. Otherwise the point
        // waits until the last one has left.
        if (resetOnHoverComplete) ResetTimer();
    }

    private void ResetTimer()
    {
        hoverTimer = hoverDuration;
        isDue = false;
    }
}
