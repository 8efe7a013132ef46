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
    private Surface? bottom;

    protected override void OnCreated() => (animator, bottom) = (Get<Animator>(), Object.FindBelow<Surface>());

    protected override void OnContactStay(Collider other)
    {
        // What is tall reaches a bin's opening from beside it, too.
        if (bottom is not null && other.Get<Draggable>() is { } thing && thing.LandedSurface != bottom) return;
        if (other.Get<Destroyable>()?.DestroyDestroyable() == true) Animate();
    }

    [Operation]
    public void Animate()
    {
        if (animator is null) Log.Error($"{Name}: no Animator found");
        animator?.SetTrigger(OnDestroyedTrigger);
    }
}
