using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Objects;
using Game.App;

namespace Game.WorldModel;

/// <summary>
/// An item that can be thrown away, unless it is held, holds a character, lies in a container or fell without being dropped by the player.
/// </summary>
public sealed class Destroyable : Component
{
    public static readonly string OnDestroyedTrigger = "OnDestroyedSelf";

    private Draggable? draggable;
    private Animator? animator;

    public event Action? onDestroyedEvent;

    public bool CanBeDestroyed { get; private set; } = true;

    protected override void OnCreated()
    {
        draggable = Get<Draggable>();
        animator = Get<Animator>();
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

    /// <summary>Destroys the item. Returns false if that isn't allowed at the moment.</summary>
    public bool DestroyDestroyable()
    {
        if (!CanBeDestroyed || IsCarried || Object.FindBelow<ICharacter>(inactiveToo: true) is not null) return false;
        CanBeDestroyed = false;
        if (animator is null) Log.Error($"{Name}: no Animator found");
        animator?.SetTrigger(OnDestroyedTrigger);
        Object.Destroy();
        onDestroyedEvent.Raise();
        return true;
    }

    /// <summary>Whether the item lies on something that is being carried or is falling.</summary>
    private bool IsCarried
    {
        get
        {
            for (var ancestor = Object.Parent; ancestor is not null; ancestor = ancestor.Parent)
                if (ancestor.Get<Draggable>() is { CanBeDragged: true } or { IsFalling: true }) return true;
            return false;
        }
    }

    private void OnFallStart(Vector3 destination) => MarkAsCannotBeDestroyed();

    /// <summary>Allows destruction only after a drop by the player. An item that fell off a shelf into a bin stays.</summary>
    private void OnDropped() => CanBeDestroyed = draggable!.WasDroppedByPlayer;
}
