using Engine.Animation;
using Engine.Objects;

namespace Engine.Tests.Animation;

/// <summary>Switches something on when all animators have already moved.</summary>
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
