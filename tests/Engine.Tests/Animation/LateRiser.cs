using Engine.Animation;
using Engine.Objects;

namespace Engine.Tests.Animation;

/// <summary>Shows an animated object after all animators have been updated in this frame.</summary>
public sealed class LateRiser : Component
{
    [Setup] private Animator sleeper = null!;

    public Animator Sleeper { set => sleeper = value; }

    protected override void OnLateFrame()
    {
        sleeper.Object.Active = true;
        sleeper.SetTrigger("Go");
        Destroy();
    }
}
