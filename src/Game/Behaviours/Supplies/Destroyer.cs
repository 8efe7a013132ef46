using Engine;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel;

namespace Game.Behaviours.Supplies;

/// <summary>Destroys items that are dropped on it, as a bin, a drain or a hungry pet does.</summary>
public sealed class Destroyer : Component
{
    public static readonly string OnDestroyedTrigger = "OnDestroyedSomething";

    private Animator? animator;
    private Surface? bottom;

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        bottom = Object.FindBelow<Surface>();
    }

    protected override void OnContactStay(Collider other)
    {
        // A tall item may touch the bin's opening although it stands beside the bin.
        if (bottom is not null && other.Get<Draggable>() is { } item && item.LandedSurface != bottom) return;
        if (other.Get<Destroyable>()?.DestroyDestroyable() == true) Animate();
    }

    [Operation]
    public void Animate()
    {
        if (animator is null) Log.Error($"{Name}: no Animator found");
        animator?.SetTrigger(OnDestroyedTrigger);
    }
}
