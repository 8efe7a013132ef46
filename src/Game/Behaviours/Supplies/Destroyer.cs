using Engine;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel;

namespace Game.Behaviours.Supplies;

/// <summary>A bin, a drain, a hungry pet: what is dropped on it is gone.</summary>
public sealed class Destroyer : Component
{
    public static readonly string OnDestroyedTrigger = "OnDestroyedSomething";

    private Animator? animator;

    protected override void OnCreated() => animator = Get<Animator>();

    protected override void OnContactStay(Collider other)
    {
        if (other.Get<Destroyable>()?.DestroyDestroyable() == true) Animate();
    }

    [Operation]
    public void Animate()
    {
        if (animator is null) Log.Error($"{Name}: no Animator found");
        animator?.SetTrigger(OnDestroyedTrigger);
    }
}
