using Engine.Animation;
using Engine.Objects;

namespace Game.Characters;

/// <summary>Makes an object jump by setting a trigger of its animator.</summary>
public sealed class Anim : Component
{
    private const string Jumping = "jumping";

    [Operation]
    public void playanimation() => Get<Animator>()?.SetTrigger(Jumping);

    [Operation]
    public void stand() => playanimation();

    public IEnumerator<Wait> delay()
    {
        yield return Wait.Seconds(2.5f);
    }
}
