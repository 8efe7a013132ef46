using Engine.Animation;
using Engine.Objects;

namespace Engine.Tests.Animation;

/// <summary>Shows an animated object after all animators have been updated in this frame.</summary>
public sealed class LateActivator : Component
{
    [Setup] private Animator target = null!;

    public Animator Target { set => target = value; }

    protected override void OnLateFrame()
    {
        target.Object.Active = true;
        target.SetTrigger("Go");
        Destroy();
    }
}
