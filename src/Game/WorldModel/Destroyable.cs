using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Objects;

namespace Game.WorldModel;

/// <summary>A thing that can be thrown away, but never out of a hand or a container, nor when it falls by itself.</summary>
public sealed class Destroyable : Component
{
    public static readonly string OnDestroyedTrigger = "OnDestroyedSelf";

    private Draggable? draggable;
    private Animator? animator;

    public event Action? onDestroyedEvent;

    public bool CanBeDestroyed { get; private set; } = true;

    protected override void OnCreated()
    {
        (draggable, animator) = (Get<Draggable>(), Get<Animator>());
        if (draggable is null) return;
        draggable.OnPickedUpEvent += MarkAsCannotBeDestroyed;
        draggable.OnFallStartEvent += OnFallStart;
        draggable.OnDroppedEvent += OnDropped;
    }

    protected override void OnDestroyed()
    {
        if (draggable is null) return;
        draggable.OnPickedUpEvent -= MarkAsCannotBeDestroyed;
        draggable.OnFallStartEvent -= OnFallStart;
        draggable.OnDroppedEvent -= OnDropped;
    }

    [Operation]
    public void MarkAsCanBeDestroyed() => CanBeDestroyed = true;

    [Operation]
    public void MarkAsCannotBeDestroyed() => CanBeDestroyed = false;

    /// <summary>Throws it away, once; false if that may not be just now.</summary>
    public bool DestroyDestroyable()
    {
        if (!CanBeDestroyed || IsCarried) return false;
        CanBeDestroyed = false;
        if (animator is null) Log.Error($"{Name}: no Animator found");
        animator?.SetTrigger(OnDestroyedTrigger);
        Object.Destroy();
        onDestroyedEvent.Raise();
        return true;
    }

    /// <summary>What it lies on is in a hand, or still on its way down.</summary>
    private bool IsCarried
    {
        get
        {
            for (var above = Object.Parent; above is not null; above = above.Parent)
                if (above.Get<Draggable>() is { CanBeDragged: true } or { IsFalling: true }) return true;
            return false;
        }
    }

    private void OnFallStart(Vector3 destination) => MarkAsCannotBeDestroyed();

    /// <summary>What a shelf or a hand has lost wasn't thrown away, whatever stands below.</summary>
    private void OnDropped() => CanBeDestroyed = draggable!.WasLetGo;
}
